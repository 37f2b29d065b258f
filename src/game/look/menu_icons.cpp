#include "game/look/menu_icons.h"
#include <array>
#include <map>
#include "base/maths.h"
#include "base/module_state.h"
#include "base/text.h"
#include "engine/controls/boxes.h"
#include "engine/controls/label.h"
#include "engine/controls/panel.h"
#include "game/look/icon_visual.h"
#include "game/look/ui_fonts.h"
#include "game/look/warm_glass.h"

namespace menu_icons {
namespace {

const std::string GLYPHS = "assets/ui/imagegen_v0769/", BASE = GLYPHS + "base/", ACTIONS = "assets/ui/glass_ink_v085/actions/";

struct Icon { const char *picture, *captions; };  // captions in lower case, divided by "|"

constexpr Icon ACTION_ROWS[] = {
    {"sell", "buy|confirm sale|sell|gold shop"},
    {"logout", "log out|leave guild|abandon active run"},
    {"power", "quit game"},
    {"stats", "stats|total stats"},
    {"talent", "talent|guild skills"},
    {"help", "?|help"},
    {"check", "confirm|claimed|collected"},
    {"gift", "claim|collect all|claim all|collect"},
    {"reset", "cancel|clear|reset|undo|back / keep cards"},
    {"refresh", "retry|restart|switch"},
    {"home", "main menu|menu|return to base|return"},
    {"play", "start|resume|continue|offline test|test sound|music play|prepare"},
    {"auto_pick", "auto pick"},
    {"open", "open all|continue opening|load|packs"},
    {"equip", "equip|promote"},
    {"forge", "forge|upgrade equipment|materials"},
    {"online", "online account|sign in"},
    {"plus", "create"},
    {"flag", "create guild|join|ranking|map lab"},
    {"minus", "remove|hide|−"},
    {"shield", "guild boss|stay"},
    {"search", "center"},
    {"pause", "music pause"},
    {"save", "save|save all|retry save and exit"},
    {"close", "close"},
    {"forward", "next"},
    {"choose_card", "fuse|consume & fuse|card draw"},
    {"pickaxe", "gem"},
    {"grid", "all|ui lab"},
};
constexpr Icon PREFIX_ROWS[] = {
    {"sort", "sort:"}, {"refresh", "re-potential"}, {"refresh", "refresh:"}, {"learn", "learn "},
    {"gift", "rewards ("}, {"flag", "join /"}, {"shield", "challenge /"},
};
constexpr Icon MENU_ROWS[] = {
    {"missions", "play|mission|missions"},
    {"boss", "boss|world boss"},
    {"character", "character"},
    {"crew", "heroes|crew|profiles"},
    {"guild", "guild"},
    {"loadout", "item|items|equipment|inventory|loadout"},
    {"upgrade", "upgrade card|upgrade"},
    {"shop", "shop"},
    {"lucky_draw", "gacha|pass"},
    {"fusion", "combine|fusion"},
    {"collection", "collection|cards|card guide"},
    {"leaderboard", "leaderboard|progress"},
    {"daily", "daily|daily quest|weekly quest"},
    {"event", "event|rewards"},
    {"settings", "settings"},
    {"mail", "mail"},
    {"more", "more"},
    {"back", "back"},
    {"currency_outline", "currency"},
    {"achievement", "achievement|achievements"},
    {"monster", "monsters"},
};
constexpr Icon FIXED_ROWS[] = {
    {"assets/ui/v086/reroll.png", "reroll options"},
    {"assets/ui/v086/set_stone.png", "reroll set"},
    {"assets/ui/v086/market.png", "market"},
    {"assets/ui/v087/food.png", "food"},
    {"assets/farm/v088/kit/seeds.png", "garden"},
    {"assets/farm/v088/kit/harvest.png", "produce"},
    {"assets/ui/imagegen_v0769/currency/cash.png", "cash"},
    {"assets/items/gear/gloves_v1.png", "gloves"},
    {"assets/ui/imagegen_v0769/hud/wood.png", "wood"},
    {"assets/ui/imagegen_v0769/hud/blood.png", "blood"},
    {"assets/ui/imagegen_v0769/hud/silver.png", "silver"},
    {"assets/ui/glass_ink_v085/actions/learn.png", "exp"},
    {"assets/ui/glass_ink_v085/actions/save.png", "history"},
    {"assets/ui/imagegen_v0769/base/boss_parts.png", "boss parts"},
    {"assets/ui/imagegen_v0769/close.png", "x|×|✕"},
    {"assets/ui/imagegen_v0769/plus.png", "+|stats  +"},
    {"assets/ui/imagegen_v0769/base/back.png", "‹"},
    {"assets/ui/imagegen_v0769/forward.png", "›"},
};

std::string action_path(const std::string& action) {
  bool glyph = action == "plus" || action == "close" || action == "forward" || action == "check";
  return (glyph ? GLYPHS : ACTIONS) + action + ".png";
}

// Every caption with its picture. Rows written later hold over earlier ones.
std::map<std::string, std::string, std::less<>> make_table() {
  std::map<std::string, std::string, std::less<>> table;
  auto add = [&](const auto& rows, auto path) {
    for (const Icon& row : rows) for (const std::string& caption : text::split(row.captions, "|")) table[caption] = path(row.picture);
  };
  add(MENU_ROWS, [](const char* name) { return BASE + name + ".png"; });
  add(ACTION_ROWS, action_path);
  add(FIXED_ROWS, [](const char* path) { return std::string(path); });
  return table;
}

struct Symbol { std::string_view caption; const char* tip; };
constexpr Symbol SYMBOLS[] = {{"X", "Close"}, {"×", "Close"}, {"✕", "Close"}, {"+", "Add"}, {"‹", "Previous"}, {"›", "Next"}, {"?", "Help"}, {"−", "Decrease"}};

struct Light { std::map<std::string, Picture> pictures; };
ModuleState<Light> light;

bool dark_glyph(const std::string& path) { return text::ends(path, "/close.png") || text::ends(path, "/plus.png") || text::ends(path, "/minus.png"); }

// How large the picture is on a button, and how far from its text and from the edges.
struct Measures { float icon, gap, margin; };
Measures measures(const Button& button) {
  const float width = button.size.x;
  if (width > 0 && width <= 90 && !button.text->empty()) return {13, 4, 5};
  if (width > 0 && width < 150) return {18, 5, 10};
  return {24, 10, 10};
}

}  // namespace

std::string path(std::string_view caption) {
  static const auto table = make_table();
  std::string key = text::lower(text::trim(text::replace(caption, "\n", " ")));
  for (const Icon& row : PREFIX_ROWS) if (text::begins(key, row.captions)) return action_path(row.picture);
  auto it = table.find(key);
  return it == table.end() ? std::string() : it->second;
}

void apply(Button& button, std::string_view caption) {
  std::string file = path(caption);
  if (file.empty()) return;
  Picture icon = pictures::load(file);
  button.icon = warm_glass::DARK && dark_glyph(file) ? light_close(icon, file) : icon;
  button.icon_shadow = icon_visual::SHADOW;

  for (const Symbol& symbol : SYMBOLS) if (symbol.caption == caption) {
    button.text = Text();
    button.titled(english(symbol.tip));
    button.icon_side = Button::MIDDLE;
  }
  if (caption == "Stats  +") button.text = "Stats";

  const Measures fitting = measures(button);
  button.icon_width = fitting.icon;
  button.icon_gap = fitting.gap;
  for (Look look : ALL_LOOKS) {
    if (look == Look::FOCUS) continue;
    BoxStyle style = button.style(look);
    style.margin.left = style.margin.right = fitting.margin;
    button.set_style(look, style);
  }
}

void in_column(Button& button, float left) {
  button.align = Across::LEFT;
  for (Look look : ALL_LOOKS) {
    if (look == Look::FOCUS) continue;
    BoxStyle style = button.style(look);
    style.margin.left = left;
    button.set_style(look, style);
  }
}

Picture light_close(const Picture& picture, const std::string& key) {
  if (auto it = light->pictures.find(key); it != light->pictures.end()) return it->second;
  Image image = picture.image();
  if (image.empty()) return picture;
  for (int y = 0; y < image.height(); y++) for (int x = 0; x < image.width(); x++) {
    Color c = image.at(x, y);
    if (c.a <= 0) continue;
    double bright = 0.2126 * c.r + 0.7152 * c.g + 0.0722 * c.b;
    double body = maths::clamp((bright - 0.06) / 0.1, 0.0, 1.0), shine = maths::clamp((bright - 0.3) / 0.5, 0.0, 1.0);
    image.set(x, y, rgb(0x3a3229).mix(rgb(0xf1e6cc).mix(WHITE, shine), body).alpha(c.a));
  }
  return light->pictures[key] = Picture(image);
}

namespace {

// Follows its button: pale while that is disabled.
class Content : public Behaviour {
 public:
  Content(Label& caption, PictureArea* icon) : caption_(caption), icon_(icon) {}

 protected:
  void draw(Canvas&) override {
    const Button& button = static_cast<const Button&>(control());
    if (caption_) caption_->ink = button.ink(button.disabled ? Look::DISABLED : Look::NORMAL);
    if (icon_) icon_->tint = WHITE.alpha(button.disabled ? 0.45 : 1);
  }

 private:
  Handle<Label> caption_;
  Handle<PictureArea> icon_;
};

}  // namespace

void centered_content(Button& button, const Text& caption, bool vertical, float icon_size) {
  Picture picture = button.icon;
  button.icon = Picture();
  button.text = Text();
  button.titled(caption);

  Centre& content = named("MenuContent", button.add<Centre>());
  content.cover_parent();
  const Font& font = ui_fonts::bold();
  float gap = vertical ? 4 : 10, spare = font.line_height(button.text_size) - 1.2f * float(button.text_size);
  if (vertical && picture && spare > 0) gap = std::round(2 - spare);  // tall fonts would push the two apart
  Control& group = vertical ? static_cast<Control&>(content.add<Column>(gap)) : content.add<Row>(gap);

  PictureArea* icon = nullptr;
  if (picture) {
    icon = &named("Icon", group.add<PictureArea>(picture));
    icon->size = icon->least = {icon_size, icon_size};
    icon_visual::shadow(*icon);
  }
  Label& label = named("Caption", group.add<Label>(caption, button.text_size, button.ink(Look::NORMAL)));
  label.set_font(font);
  label.aligned(Across::CENTRE);
  button.attach<Content>(label, icon);
}

}  // namespace menu_icons
