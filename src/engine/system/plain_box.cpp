#include "engine/system/plain_box.h"
#include <SDL.h>
#include <cmath>
#include <string_view>
#include "engine/text/glyphs.h"
#include "engine/text/text_block.h"

namespace plain_box {
namespace {

constexpr int TEXT_SIZE = 20, WIDTH = 560, EDGE = 32, HIGH = 44;
constexpr Color PAPER = rgb(0xf4f1e8), INK = rgb(0x394247), FACE = rgb(0x47b39c);

// The part of a picture within a rectangle in one colour.
void fill(Image& on, Rect area, Color color) { on.blend(Image(int(area.width), int(area.height), color), int(area.x), int(area.y)); }

void write(Image& on, const TextBlock& block, Vec2 at, Color ink) {
  for (const TextBlock::Glyph& glyph : block.glyphs) {
    const GlyphImage letter = glyphs::image(glyphs::face(*block.font, glyph.face), glyph.id, float(block.size));
    if (!letter.width) continue;
    Image painted(letter.width, letter.height);
    for (int y = 0; y < letter.height; y++)
      for (int x = 0; x < letter.width; x++) painted.set(x, y, ink.alpha(letter.cover[size_t(y * letter.width + x)] / 255.0));
    const Vec2 pen = at + glyph.at;
    on.blend(painted, int(std::lround(pen.x)) + letter.left, int(std::lround(pen.y)) + letter.top);
  }
}

bool closes(const SDL_Event& event) {
  if (event.type == SDL_KEYDOWN) return event.key.keysym.sym == SDLK_RETURN || event.key.keysym.sym == SDLK_ESCAPE || event.key.keysym.sym == SDLK_SPACE;
  return event.type == SDL_QUIT || event.type == SDL_MOUSEBUTTONUP;
}

// Where the named display does not answer, SDL takes a driver that shows nothing. Nobody could ever close a box there.
bool has_screen() {
  const std::string_view driver = SDL_GetCurrentVideoDriver();
  return driver != "offscreen" && driver != "dummy";
}

}  // namespace

Image draw(const std::string& words, const std::string& button, const Font& font) {
  const TextBlockPtr text = set_text(words, font, TEXT_SIZE, {.width = WIDTH - 2 * EDGE, .wrap = true});
  const TextBlockPtr caption = set_text(button, font, TEXT_SIZE);
  Image box(WIDTH, int(text->extent.y) + HIGH + 3 * EDGE, PAPER);
  write(box, *text, {EDGE, EDGE}, INK);
  const Vec2 size{caption->extent.x + 2 * EDGE, HIGH}, corner = Vec2((WIDTH - size.x) / 2, float(box.height() - EDGE) - size.y);
  fill(box, {corner, size}, FACE);
  write(box, *caption, corner + (size - caption->extent) / 2, WHITE);
  return box;
}

bool show(const std::string& title, const Image& box) {
  SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0");   // that would ask for the driver again
  if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return false;
  if (!has_screen()) {
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
    return false;
  }
  SDL_Window* window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, box.width(), box.height(), 0);
  SDL_Surface* picture = SDL_CreateRGBSurfaceWithFormatFrom(const_cast<uint8_t*>(box.row(0)), box.width(), box.height(), 32, box.width() * 4, SDL_PIXELFORMAT_RGBA32);
  auto paint = [&] {
    SDL_Surface* shown = window ? SDL_GetWindowSurface(window) : nullptr;
    return shown && picture && SDL_BlitSurface(picture, nullptr, shown, nullptr) == 0 && SDL_UpdateWindowSurface(window) == 0;
  };
  const bool seen = paint();
  for (SDL_Event event{}; seen && SDL_WaitEvent(&event) && !closes(event);) if (event.type == SDL_WINDOWEVENT) paint();
  SDL_FreeSurface(picture);
  if (window) SDL_DestroyWindow(window);
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
  return seen;
}

}  // namespace plain_box
