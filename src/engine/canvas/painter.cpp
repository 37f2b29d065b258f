#include "engine/canvas/painter.h"
#include <cstring>
#include "base/maths.h"
#include "engine/canvas/shapes.h"

namespace {

constexpr int SHAPES_IN_ROW = int(shapes::SHAPES_IN_ROW), TEXELS_OF_SHAPE = 5;  // the vertex program knows both
static_assert(sizeof(Shape) == TEXELS_OF_SHAPE * 16);

void bind(int unit, GLenum kind, GLuint texture) {
  glActiveTexture(GL_TEXTURE0 + GLenum(unit));
  glBindTexture(kind, texture);
}

}  // namespace

Sheet::~Sheet() {
  if (!corners || !GpuTexture::alive()) return;
  glDeleteBuffers(1, &corners);
  glDeleteVertexArrays(1, &layout);
}

Painter::Painter() {
  glGenBuffers(1, &indices_);
  glGenVertexArrays(1, &empty_layout_);
  glGenTextures(1, &white_);
  bind(Programs::PICTURE, GL_TEXTURE_2D, white_);
  uint32_t white = 0xffffffff;
  glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, 1, 1, 0, GL_RGBA, GL_UNSIGNED_BYTE, &white);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
  glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
  glDisable(GL_DEPTH_TEST);
  glDisable(GL_CULL_FACE);
  glEnable(GL_BLEND);
  glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
  GLint samples = 0;
  glGetIntegerv(GL_SAMPLE_BUFFERS, &samples);
  window_blends_ = samples > 0;
  const char* const driver = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
  no_card_ = driver && std::strstr(driver, "llvmpipe");
  const char* const more = reinterpret_cast<const char*>(glGetString(GL_EXTENSIONS));
  blue_first_ = more && std::strstr(more, "GL_EXT_texture_format_BGRA8888");
}

Painter::~Painter() {
  glDeleteBuffers(1, &indices_);
  glDeleteVertexArrays(1, &empty_layout_);
  for (GLuint texture : {shape_table_, white_}) glDeleteTextures(1, &texture);
  drop(scene_);
  for (Copy& copy : copies_) {
    for (Pool& pool : copy.smaller) drop(pool);
    drop(copy.across);
    drop(copy.soft);
    drop(copy.through);
  }
}

// Drivers finish a program when it first draws, and some take longer for that than a frame has. So each of the usual ones
// draws once before the first frame: a quad that covers nothing. They finish another one for textures whose sides are
// powers of two, which pictures seldom are; hence the odd sizes.
void Painter::warm_up() {
  Sheet sheet;
  Quads nothing;
  std::fill_n(nothing.add(1), 4, Vertex{});
  send(sheet, nothing);
  send_shapes();
  Pool picture;
  make(picture, {18, 14});
  using P = Programs;
  std::vector<Call> calls;
  for (int features : {0, int(P::OWN_TEXTURE), int(P::SHAPES), P::SHAPES | P::INSIDE})
    calls.push_back({.quads = 1, .texture = features == P::OWN_TEXTURE ? picture.texture : 0, .features = uint8_t(features)});
  calls.push_back({.role = DrawList::SCREEN_COPY, .read = true, .softness = {.blur = 16}});
  calls.push_back({.quads = 1, .features = P::SHAPES | P::GLASS});
  Pool ground;
  if (window_blends_) make(ground, {72, 56});
  paint({ground.frame, {72, 56}, false, 1}, {sheet, nothing, calls, {CutOff{}}}, 0, BLACK);
  drop(ground);
  drop(picture);
}

// ---- what is sent ----

void Painter::need_indices(size_t quads) {
  if (quads <= indexed_) return;
  indexed_ = std::max(quads, indexed_ * 2);
  std::vector<uint32_t> all;
  all.reserve(indexed_ * 6);
  for (uint32_t i = 0; i < indexed_; i++) for (uint32_t corner : {0u, 1u, 2u, 0u, 2u, 3u}) all.push_back(i * 4 + corner);
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indices_);
  glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(all.size() * 4), all.data(), GL_STATIC_DRAW);
}

void Painter::send(Sheet& sheet, const Quads& quads) {
  if (!sheet.layout) {
    glGenVertexArrays(1, &sheet.layout);
    glGenBuffers(1, &sheet.corners);
  }
  glBindVertexArray(sheet.layout);
  need_indices(quads.size());
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indices_);
  glBindBuffer(GL_ARRAY_BUFFER, sheet.corners);
  glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(quads.size() * 4 * sizeof(Vertex)), quads.size() ? quads.at(0) : nullptr, GL_STREAM_DRAW);
  auto place = [](size_t offset) { return reinterpret_cast<const void*>(offset); };
  glVertexAttribPointer(0, 2, GL_FLOAT, GL_FALSE, sizeof(Vertex), place(offsetof(Vertex, x)));
  glVertexAttribPointer(1, 2, GL_FLOAT, GL_FALSE, sizeof(Vertex), place(offsetof(Vertex, u)));
  glVertexAttribPointer(2, 4, GL_UNSIGNED_SHORT, GL_TRUE, sizeof(Vertex), place(offsetof(Vertex, color)));
  glVertexAttribIPointer(3, 1, GL_UNSIGNED_INT, sizeof(Vertex), place(offsetof(Vertex, word)));
  for (GLuint i = 0; i < 4; i++) glEnableVertexAttribArray(i);
}

void Painter::send_shapes() {
  shapes::Slots& slots = shapes::slots();
  int rows = std::max(int(slots.shapes.size()) / SHAPES_IN_ROW, 1);
  if (rows > shape_rows_) {
    glDeleteTextures(1, &shape_table_);
    glGenTextures(1, &shape_table_);
    shape_rows_ = std::max(rows, shape_rows_ * 2);
    bind(Programs::SHAPE_TABLE, GL_TEXTURE_2D, shape_table_);
    glTexStorage2D(GL_TEXTURE_2D, 1, GL_RGBA32F, SHAPES_IN_ROW * TEXELS_OF_SHAPE, shape_rows_);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_NEAREST);
    slots.changed_from = 0, slots.changed_to = uint32_t(slots.shapes.size());
  }
  if (slots.changed_from >= slots.changed_to) return;
  int first = int(slots.changed_from) / SHAPES_IN_ROW, last = int(slots.changed_to - 1) / SHAPES_IN_ROW;
  bind(Programs::SHAPE_TABLE, GL_TEXTURE_2D, shape_table_);
  glTexSubImage2D(GL_TEXTURE_2D, 0, 0, first, SHAPES_IN_ROW * TEXELS_OF_SHAPE, last - first + 1, GL_RGBA, GL_FLOAT, slots.shapes.data() + first * SHAPES_IN_ROW);
  slots.changed_from = UINT32_MAX, slots.changed_to = 0;
}

// ---- drawing ----

void Painter::paint(const Target& target, const Drawn& drawn, double time, Color ground, const std::vector<Rect>& parts, float fine) {
  const std::vector<Call>& calls = drawn.calls;
  Target now = target;
  if (fine < 1) {
    now.size = {std::round(target.size.x * fine), std::round(target.size.y * fine)};
    now.scale *= fine;
    now.fine = fine;
  }
  let_driver_finish();
  if (std::exchange(top_first_, target.top_first) != target.top_first) forget_copies();  // they would stand on their heads
  parts_.clear();
  if (can_paint_parts(calls, now)) parts_ = parts;
  painted_++;
  if (fine < 1) {
    make(scene_, now.size);
    now.frame = scene_.frame;
    scene_painted_ = painted_;
  }
  draw_onto(now);
  glClearColor(ground.r * ground.a, ground.g * ground.a, ground.b * ground.a, ground.a);
  in_parts(now, 1, 0, [] { glClear(GL_COLOR_BUFFER_BIT); });
  screen_ = nullptr;
  in_use_ = 0;
  const Seen seen = this->seen(calls);
  for (size_t i = seen.first; i < calls.size(); i++) {
    const Call& call = calls[i];
    if (call.role == DrawList::COVER || (i < seen.all_from && !call.copies_screen())) continue;
    if (call.role == DrawList::SCENE_END) {
      if (now.fine < 1) show_scene(now = target);
      continue;
    }
    if (call.copies_screen()) {
      if (call.read) copy_screen(now, call);
      in_use_ = 0;
      continue;
    }
    const CutOff& clip = drawn.clips[call.clip];
    if (!use(now, call, clip, time)) continue;
    glBindVertexArray(drawn.sheet.layout);
    draw_parts(now, drawn.quads, call, call.clip ? &clip : nullptr);
  }
  glDisable(GL_SCISSOR_TEST);
}

void Painter::draw_onto(const Target& target) {
  glBindFramebuffer(GL_FRAMEBUFFER, target.frame);
  glViewport(0, 0, GLsizei(target.size.x), GLsizei(target.size.y));
}

// Without a graphics card the driver draws beside the game. It keeps all that a pass has read until it takes the same place for another
// pass, and takes a new place for each that is still on its way: an atlas that was replaced long ago would stay, and where nobody waits
// for the window, gigabytes. So there is one pass at a time.
void Painter::let_driver_finish() const {
  if (no_card_) glFinish();
}

// The scene that was drawn with fewer pixels, stretched to where it belongs.
void Painter::show_scene(const Target& target) {
  glBindFramebuffer(GL_READ_FRAMEBUFFER, scene_.frame);
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, target.frame);
  in_parts(target, 1, 0, [&] {
    glBlitFramebuffer(0, 0, GLint(scene_.size.x), GLint(scene_.size.y), 0, 0, GLint(target.size.x), GLint(target.size.y), GL_COLOR_BUFFER_BIT, GL_LINEAR);
  });
  draw_onto(target);
  in_use_ = 0;
}

// ---- parts ----

void Painter::scissor(const Target& target, Rect pixels, float shrink) {
  const float smaller = shrink / target.fine;
  const int left = int(std::lround(pixels.x / smaller)), right = int(std::lround(pixels.right() / smaller));
  const int top = int(std::lround(pixels.y / smaller)), bottom = int(std::lround(pixels.bottom() / smaller));
  const int height = int(std::lround(target.size.y / shrink));
  glEnable(GL_SCISSOR_TEST);
  glScissor(left, target.top_first ? top : height - bottom, std::max(right - left, 0), std::max(bottom - top, 0));
}

// Does it for all that is painted, or for each part alone, so that the rest stays as it is. On a copy that is so many times smaller,
// and so many of its pixels further.
template <class Draw> void Painter::in_parts(const Target& target, float shrink, float further, const Draw& draw) {
  glDisable(GL_SCISSOR_TEST);
  if (parts_.empty()) draw();
  for (const Rect& part : parts_) {
    scissor(target, part.grown(further * shrink / target.fine), shrink);
    draw();
  }
}

// Where only parts are painted, quads that lie elsewhere cost nothing either.
void Painter::draw_parts(const Target& target, const Quads& quads, const Call& call, const CutOff* clip) {
  constexpr size_t GROUP = 24;
  const auto draw = [](size_t first, size_t count) { glDrawElements(GL_TRIANGLES, GLsizei(count * 6), GL_UNSIGNED_INT, reinterpret_cast<const void*>(first * 24)); };
  if (parts_.empty()) {
    if (clip) scissor(target, clip->box);
    else glDisable(GL_SCISSOR_TEST);
    return draw(call.first, call.quads);
  }
  groups_.clear();
  const size_t end = call.first + call.quads;
  for (size_t first = call.first; first < end; first += GROUP) groups_.push_back({first, Quads::around(quads.at(first), std::min(GROUP, end - first)).grown(1)});
  groups_.push_back({end, {}});
  for (const Rect& part : parts_) {
    const Rect seen = clip ? part.within(clip->box) : part;
    if (seen.empty()) continue;
    bool ready = false;
    for (size_t i = 0; i + 1 < groups_.size(); i++) {
      const size_t first = i;
      while (i + 1 < groups_.size() && groups_[i].around.meets(seen)) i++;
      if (i == first) continue;
      if (!std::exchange(ready, true)) scissor(target, seen);
      draw(groups_[first].first, groups_[i].first - groups_[first].first);
    }
  }
}

// ---- calls ----

// While a page lies over the game, the game is drawn once: after that its soft copy is all that is needed. What is covered is not drawn
// at all, unless glass before it still waits for its copy of the screen.
Painter::Seen Painter::seen(const std::vector<Call>& calls) const {
  size_t cover = 0;
  for (size_t i = calls.size(); i-- > 0;) {
    if (calls[i].role == DrawList::COVER && !cover) cover = i;
    if (cover && calls[i].copies_screen() && calls[i].read) {
      if (still_copied(calls[i])) return {i, cover};
      cover = 0;
    }
    if (calls[i].covered && cover) break;        // nor does anything ask for what a page lies over
    if (calls[i].covered) return still_copied(calls[i]) ? Seen{i, i} : Seen{0, 0};
  }
  return {cover, cover};
}

bool Painter::use(const Target& target, const Call& call, const CutOff& clip, double time) {
  uint8_t features = call.features | (clip.soft() ? Programs::CLIP : 0);
  if (!screen_) features &= uint8_t(~Programs::GLASS);  // no copy to shine through: plain fills
  const Material::Inside* material = call.material;
  const Programs::Program& program = material ? programs_.material(material->recipe, features & uint8_t(~Programs::GLASS)) : programs_.plain(features);
  if (!program.id) return false;  // it could not be compiled, and said so
  if (program.id != in_use_) begin(program, target, time);
  if (material) set_inputs(program, *material);
  bind(Programs::PICTURE, GL_TEXTURE_2D, call.texture ? call.texture : white_);
  if (call.clip && clip.soft()) set_clip(program, target, clip);
  return true;
}

// What stays the same for all calls in a row that share a program.
void Painter::begin(const Programs::Program& program, const Target& target, double time) {
  in_use_ = program.id;
  glUseProgram(program.id);
  float width = target.size.x, height = target.size.y;
  const Vec2 view{2 * target.fine / width, 2 * target.fine / height};
  if (target.top_first) glUniform4f(program.view, view.x, view.y, -1, -1);
  else glUniform4f(program.view, view.x, -view.y, -1, 1);
  if (program.time >= 0) glUniform1f(program.time, float(std::fmod(time, 3600)));
  if (program.screen_size >= 0) glUniform2f(program.screen_size, width, height);
  if (program.screen_step >= 0) glUniform2f(program.screen_step, target.scale, target.top_first ? target.scale : -target.scale);
  bind(Programs::ATLAS, GL_TEXTURE_2D_ARRAY, atlas.texture());
  bind(Programs::SHAPE_TABLE, GL_TEXTURE_2D, shape_table_);
  bind(Programs::SCREEN, GL_TEXTURE_2D, screen_ ? screen_->texture : white_);
}

void Painter::set_clip(const Programs::Program& program, const Target& target, const CutOff& clip) {
  set_fades(program, target, clip);
  if (!clip.round) {
    constexpr float HERE[] = {0, 0, 0, 0, 0, 0, 0, 0, 1};  // every pixel is the middle
    glUniformMatrix3fv(program.clip_axes, 1, GL_FALSE, HERE);
    return glUniform3f(program.clip_box, 1, 1, 0);
  }
  // The shader counts from the target's first row, which is the window's lowest.
  const float one = 1 / target.fine;
  Transform to_pixels = target.top_first ? Transform{{one, 0}, {0, one}, {}} : Transform{{one, 0}, {0, -one}, {0, target.size.y * one}};
  Transform t = clip.to_own * to_pixels;
  float axes[] = {t.right.x, t.right.y, 0, t.down.x, t.down.y, 0, t.origin.x, t.origin.y, 1};
  glUniformMatrix3fv(program.clip_axes, 1, GL_FALSE, axes);
  glUniform3f(program.clip_box, clip.half.x, clip.half.y, clip.radius);
}

void Painter::set_fades(const Programs::Program& program, const Target& target, const CutOff& clip) {
  constexpr float FAR_OFF = 1e5f;  // of a side where nothing fades
  const float fine = target.fine;
  const Rect box(clip.faded.place() * fine, clip.faded.size() * fine);
  const Sides& fades = clip.fades;
  Sides over;
  over.top = fades.top * fine, over.right = fades.right * fine, over.bottom = fades.bottom * fine, over.left = fades.left * fine;
  struct Side { float at, slope; };
  auto side = [](float at, float over, float outward) { return over > 0 ? Side{at, 1 / over} : Side{outward * FAR_OFF, 1}; };
  const Side left = side(box.x, over.left, -1), right = side(box.right(), over.right, 1);
  const float height = target.size.y;
  const Side low = target.top_first ? side(box.y, over.top, -1) : side(height - box.bottom(), over.bottom, -1);
  const Side high = target.top_first ? side(box.bottom(), over.bottom, 1) : side(height - box.y, over.top, 1);
  glUniform4f(program.fade_sides, left.at, low.at, right.at, high.at);
  glUniform4f(program.fade_slopes, left.slope, low.slope, right.slope, high.slope);
}

void Painter::set_inputs(const Programs::Program& program, const Material::Inside& material) {
  int unit = Programs::FIRST_INPUT;
  for (size_t i = 0; i < material.inputs.size(); i++) {
    using Input = MaterialRecipe::Input;
    const auto& n = material.inputs[i].numbers;
    GLint at = program.inputs.size() > i ? program.inputs[i] : -1;
    switch (material.recipe->inputs[i].kind) {
      case Input::NUMBER: glUniform1f(at, n[0]); break;
      case Input::TWO: glUniform2f(at, n[0], n[1]); break;
      case Input::THREE: glUniform3f(at, n[0], n[1], n[2]); break;
      case Input::FOUR: glUniform4f(at, n[0], n[1], n[2], n[3]); break;
      case Input::PICTURE: {
        const Picture& picture = material.inputs[i].picture;
        GLuint texture = white_;
        if (picture) texture = atlas.for_material(PictureMaker::region(picture));
        bind(unit++, GL_TEXTURE_2D, texture ? texture : white_);
      }
    }
  }
}

// ---- the screen as drawn until now ----

void Painter::make(Pool& pool, Vec2 size, bool for_window) {
  if (pool.size == size) return;
  drop(pool);
  pool.size = size;
  glGenTextures(1, &pool.texture);
  bind(Programs::PICTURE, GL_TEXTURE_2D, pool.texture);
  constexpr GLenum BLUE_FIRST = 0x80E1;
  if (for_window && blue_first_) glTexImage2D(GL_TEXTURE_2D, 0, BLUE_FIRST, GLsizei(size.x), GLsizei(size.y), 0, BLUE_FIRST, GL_UNSIGNED_BYTE, nullptr);
  else glTexStorage2D(GL_TEXTURE_2D, 1, GL_RGBA8, GLsizei(size.x), GLsizei(size.y));
  for (GLenum side : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T}) glTexParameteri(GL_TEXTURE_2D, side, GL_CLAMP_TO_EDGE);
  for (GLenum way : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER}) glTexParameteri(GL_TEXTURE_2D, way, GL_LINEAR);
  GLint before = 0;
  glGetIntegerv(GL_FRAMEBUFFER_BINDING, &before);
  glGenFramebuffers(1, &pool.frame);
  glBindFramebuffer(GL_FRAMEBUFFER, pool.frame);
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, pool.texture, 0);
  glBindFramebuffer(GL_FRAMEBUFFER, GLuint(before));
}

void Painter::drop(Pool& pool) {
  glDeleteFramebuffers(1, &pool.frame);
  glDeleteTextures(1, &pool.texture);
  pool = {};
}

namespace {

int halves_for(const ScreenSoftness& softness) { return softness.blur < 3 ? 0 : softness.blur < 6 ? 1 : softness.blur < 13 ? 2 : 3; }

int taps_for(float sigma) { return std::min(int(std::ceil(sigma * 1.25f)) + 1, 5); }

// A bell curve as wide as asked, read two pixels at a time.
void send_taps(const Programs::Blur& blur, float sigma) {
  auto bell = [sigma](int i) { return sigma > 0 ? std::exp(-float(i * i) / (2 * sigma * sigma)) : i ? 0.0f : 1.0f; };
  const int count = taps_for(sigma);
  float taps[10] = {0, bell(0)}, sum = taps[1];
  for (int i = 1; i < count; i++) {
    float near = bell(i * 2 - 1), far = bell(i * 2), both = near + far;
    taps[i * 2] = both > 0 ? float(i * 2 - 1) + far / both : 0;
    taps[i * 2 + 1] = both;
    sum += both * 2;
  }
  for (int i = 0; i < count; i++) taps[i * 2 + 1] /= sum;
  glUniform2fv(blur.taps, 5, taps);
  glUniform1i(blur.count, count);
}

}  // namespace

// In pixels of the picture. What is softened reads two of the smaller copy's pixels at a time.
float Painter::reach(const ScreenSoftness& softness) {
  const float smaller = float(1 << halves_for(softness));
  return smaller * float(2 * taps_for(softness.blur / smaller)) + softness.further;
}

bool Painter::still_copied(const Call& call) const { return call.read && call.content && copies_[call.place % copies_.size()].soft.content == call.content; }

// Not when a copy of the screen has to be made that was not there with the last picture: what it shows elsewhere is covered by now.
bool Painter::can_paint_parts(const std::vector<Call>& calls, const Target& scene) const {
  if (scene.fine < 1 && (scene_painted_ != painted_ || scene_.size != scene.size)) return false;
  bool hidden = false;
  return std::all_of(calls.rbegin(), calls.rend(), [this, &hidden](const Call& call) {
    hidden |= call.covered || call.role == DrawList::COVER;
    if (!call.copies_screen() || !call.read || still_copied(call)) return true;
    const Copy& copy = copies_[call.place % copies_.size()];
    return !hidden && call.place < copies_.size() && copy.painted == painted_ && copy.softness == call.softness;
  });
}

void Painter::forget_copies() {
  for (Copy& copy : copies_) copy.soft.content = 0;
}

// Shrunk by halves, softened across and down, and stretched back by whoever reads it: a wide blur for little work.
void Painter::copy_screen(const Target& target, const Call& call) {
  const ScreenSoftness& softness = call.softness;
  const int halves = halves_for(softness);
  const bool plain = softness.blur <= 0 && softness.saturation == 1 && softness.wash.a <= 0, same = still_copied(call);
  Copy& copy = copies_[call.place % copies_.size()];
  copy.painted = painted_;
  copy.softness = softness;
  screen_ = call.through ? &copy.through : plain ? &copy.smaller[0] : &copy.soft;
  if (same) return;
  Vec2 size = target.size;
  GLuint from = target.frame;
  // The first step may leave pixels out: the blur is wider than any gap. Where there is none every pixel counts.
  int at_once = std::min(halves, 2);
  for (int step = at_once; step <= halves; step++) {
    const float shrink = step == at_once ? float(1 << at_once) : 2;
    const Vec2 next(std::max(std::floor(size.x / shrink), 1.0f), std::max(std::floor(size.y / shrink), 1.0f)), whole = next * shrink;
    Pool& to = copy.smaller[step];
    make(to, next);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, from);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, to.frame);
    in_parts(target, float(1 << step), 0, [&] {
      glBlitFramebuffer(0, 0, GLint(whole.x), GLint(whole.y), 0, 0, GLint(next.x), GLint(next.y), GL_COLOR_BUFFER_BIT, next == size ? GL_NEAREST : GL_LINEAR);
    });
    from = to.frame, size = next;
  }
  copy.soft.content = call.content;
  let_driver_finish();
  if (!plain) soften(target, copy, halves, softness);
  if (call.through) pass_through(target, call, copy, halves);
  let_driver_finish();
  draw_onto(target);
}

void Painter::soften(const Target& target, Copy& copy, int halves, const ScreenSoftness& softness) {
  const Vec2 size = copy.smaller[halves].size;
  const float smaller = float(1 << halves), sigma = softness.blur / smaller, near = float(2 * taps_for(sigma));
  make(copy.across, size);
  make(copy.soft, size);
  const Programs::Blur& blur = programs_.blur();
  glUseProgram(blur.id);
  send_taps(blur, sigma);
  glBindVertexArray(empty_layout_);
  glViewport(0, 0, GLsizei(size.x), GLsizei(size.y));
  glDisable(GL_BLEND);
  const auto draw = [] { glDrawArrays(GL_TRIANGLES, 0, 3); };
  send_whole(blur, copy.smaller[halves].texture, copy.across.frame, {1 / size.x, 0}, 1, CLEAR);
  in_parts(target, smaller, near, draw);
  send_whole(blur, copy.across.texture, copy.soft.frame, {0, 1 / size.y}, softness.saturation, softness.wash);
  in_parts(target, smaller, near, draw);
  glEnable(GL_BLEND);
}

void Painter::pass_through(const Target& target, const Call& call, Copy& copy, int halves) {
  const float smaller = float(1 << halves);
  const Vec2 size = copy.soft.size;
  if (std::exchange(whole_size_, size) != size) {
    Quads quad;
    const Vec2 corners[] = {{0, 0}, {size.x, 0}, size, {0, size.y}};
    Vertex* v = quad.add(1);
    for (int i = 0; i < 4; i++) v[i] = {corners[i].x, corners[i].y, 0, 0, {UINT16_MAX / 4, UINT16_MAX / 4, UINT16_MAX / 4, UINT16_MAX / 4}, Vertex::PICTURE};
    send(whole_, quad);
  }
  make(copy.through, size);
  Target small = target;
  small.frame = copy.through.frame, small.size = size, small.fine = 1, small.scale /= smaller;
  const Call one{.quads = 1, .material = call.through};
  const Pool* const shown = std::exchange(screen_, &copy.soft);
  draw_onto(small);
  glDisable(GL_BLEND);
  in_use_ = 0;
  if (use(small, one, CutOff{}, 0)) {
    glBindVertexArray(whole_.layout);
    const float further = call.softness.further * target.fine / smaller + float(2 * taps_for(call.softness.blur / smaller));
    in_parts(target, smaller, further, [] { glDrawElements(GL_TRIANGLES, 6, GL_UNSIGNED_INT, nullptr); });
  }
  glEnable(GL_BLEND);
  screen_ = shown;
}

// All but the drawing.
void Painter::send_whole(const Programs::Blur& blur, GLuint from, GLuint to, Vec2 step, float saturation, Color wash) {
  glBindFramebuffer(GL_FRAMEBUFFER, to);
  bind(Programs::PICTURE, GL_TEXTURE_2D, from);
  glUniform2f(blur.step, step.x, step.y);
  glUniform1f(blur.saturation, saturation);
  glUniform4f(blur.wash, wash.r, wash.g, wash.b, wash.a);
}

void Painter::stretch(const Pool& from, Vec2 window) {
  if (window_blends_) {  // nothing is copied to such a window either
    const Programs::Blur& blur = programs_.blur();
    glUseProgram(blur.id);
    send_taps(blur, 0);
    glBindVertexArray(empty_layout_);
    glViewport(0, 0, GLsizei(window.x), GLsizei(window.y));
    glDisable(GL_BLEND);
    send_whole(blur, from.texture, 0, {}, 1, CLEAR);
    glDrawArrays(GL_TRIANGLES, 0, 3);
    glEnable(GL_BLEND);
    return;
  }
  glBindFramebuffer(GL_READ_FRAMEBUFFER, from.frame);
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, 0);
  glBlitFramebuffer(0, 0, GLint(from.size.x), GLint(from.size.y), 0, GLint(window.y), GLint(window.x), 0, GL_COLOR_BUFFER_BIT, from.size == window ? GL_NEAREST : GL_LINEAR);
}

Image Painter::read(GLuint frame, Vec2 size) {
  Image image(int(size.x), int(size.y));
  if (image.empty()) return image;
  glBindFramebuffer(GL_READ_FRAMEBUFFER, frame);
  glPixelStorei(GL_PACK_ALIGNMENT, 1);
  glReadPixels(0, 0, image.width(), image.height(), GL_RGBA, GL_UNSIGNED_BYTE, image.row(0));
  for (int y = 0; y < image.height(); y++) {
    uint8_t* p = image.row(y);
    for (int x = 0; x < image.width(); x++, p += 4) {
      if (p[3] == 255 || !p[3]) continue;
      for (int c = 0; c < 3; c++) p[c] = uint8_t(std::min(255, (p[c] * 255 + p[3] / 2) / p[3]));
    }
  }
  return image;
}
