// Every control in every state, in a plain theme of its own.
#include "engine/controls/boxes.h"
#include "engine/controls/button.h"
#include "engine/controls/field.h"
#include "engine/controls/label.h"
#include "engine/controls/panel.h"
#include "engine/controls/range.h"
#include "engine/controls/scroll.h"
#include "stage/snap.h"

namespace {

constexpr Color INK = rgb(0x38434a), MUTED = rgb(0x69737a), LEAF = rgb(0x2f9a58), HONEY = rgb(0xf0a93a), PAPER = rgb(0xfffaf0), LINE = rgb(0xd9c9a8);

BoxStyle box(Color fill, Color rim, float width = 1.5, float radius = 12, Sides margin = {8, 16, 8, 16}) {
  BoxStyle style = BoxStyle::flat(fill, radius);
  style.border = rim, style.border_width = width, style.margin = margin;
  return style;
}

BoxStyle raised(BoxStyle style, double strength = 0.16) {
  style.shadow = rgb(0x4a3413, strength), style.shadow_size = 6, style.shadow_offset = {0, 3};
  return style;
}

Picture drawn(const std::string& shapes, int side = 56) {
  std::string size = std::to_string(side);
  return pictures::decode("<svg xmlns=\"http://www.w3.org/2000/svg\" width=\"" + size + "\" height=\"" + size + "\" viewBox=\"0 0 28 28\">" + shapes + "</svg>").value_or(Picture());
}

Picture tick(bool on, bool disabled) {
  std::string fill = on ? "#2f9a58" : "#fffaf0", rim = on ? "#25824a" : "#b9a782", mark = on ? "<path d=\"M8 14.5l4 4 8-9\" fill=\"none\" stroke=\"white\" stroke-width=\"3\" stroke-linecap=\"round\" stroke-linejoin=\"round\"/>" : "";
  return drawn("<g opacity=\"" + std::string(disabled ? "0.45" : "1") + "\"><rect x=\"3\" y=\"3\" width=\"22\" height=\"22\" rx=\"6\" fill=\"" + fill + "\" stroke=\"" + rim + "\" stroke-width=\"1.5\"/>" + mark + "</g>", 28);
}

ThemePtr theme() {
  auto theme = std::make_shared<Theme>();
  for (std::string kind : {"Button", "DropDown"}) {
    theme->set(kind, "normal", raised(box(PAPER, LINE)));
    theme->set(kind, "hover", raised(box(WHITE, HONEY), 0.22));
    theme->set(kind, "pressed", box(rgb(0xf6e3b8), HONEY));
    theme->set(kind, "hover_pressed", box(rgb(0xfbecc9), HONEY));
    theme->set(kind, "disabled", box(rgb(0xefe8da), rgb(0xe0d8c6)));
    BoxStyle focus = box(CLEAR, rgb(0x2f76d2, 0.8), 2);
    focus.filled = false;
    theme->set(kind, "focus", focus);
    for (const char* ink : {"ink", "ink_hover", "ink_pressed", "ink_hover_pressed"}) theme->set(kind, ink, INK);
    theme->set(kind, "ink_disabled", rgb(0xa39c8d));
  }
  theme->set("DropDown", "arrow", drawn("<path d=\"M5 10l9 9 9-9\" fill=\"none\" stroke=\"#4a4f55\" stroke-width=\"4\" stroke-linecap=\"round\" stroke-linejoin=\"round\"/>"));
  theme->set("DropDown", "list", raised(box(PAPER, LINE), 0.3));
  theme->set("DropDown", "list_row", box(CLEAR, CLEAR, 0, 8, {4, 12, 4, 12}));
  theme->set("DropDown", "list_hover", box(rgb(0xfbecc9), CLEAR, 0, 8, {4, 12, 4, 12}));
  for (const char* ink : {"ink", "ink_hover", "ink_pressed", "ink_hover_pressed"}) theme->set("CheckBox", ink, INK);
  theme->set("CheckBox", "ink_disabled", rgb(0xa39c8d));
  theme->set("CheckBox", "on", tick(true, false)), theme->set("CheckBox", "off", tick(false, false));
  theme->set("CheckBox", "on_disabled", tick(true, true)), theme->set("CheckBox", "off_disabled", tick(false, true));
  for (std::string kind : {"TextField", "TextArea"}) {
    theme->set(kind, "normal", box(WHITE, LINE, 1.5, 10, {7, 12, 7, 12}));
    theme->set(kind, "disabled", box(rgb(0xefe8da), rgb(0xe0d8c6), 1.5, 10, {7, 12, 7, 12}));
    BoxStyle focus = box(CLEAR, HONEY, 2, 10);
    focus.filled = false;
    theme->set(kind, "focus", focus);
    theme->set(kind, "ink", INK), theme->set(kind, "ink_disabled", rgb(0xa39c8d)), theme->set(kind, "caret", INK);
    theme->set(kind, "placeholder", rgb(0xa39c8d)), theme->set(kind, "selection", rgb(0xf0a93a, 0.4));
  }
  for (std::string kind : {"Slider", "Bar"}) {
    theme->set(kind, "track", box(rgb(0xe6dcc6), CLEAR, 0, 8));
    theme->set(kind, "filled", box(HONEY, CLEAR, 0, 8)), theme->set(kind, "filled_hover", box(HONEY.lighter(0.2), CLEAR, 0, 8));
  }
  theme->set("Slider", "grabber", drawn("<circle cx=\"14\" cy=\"14\" r=\"12\" fill=\"#fffaf0\" stroke=\"#e0952a\" stroke-width=\"2.5\"/>"));
  theme->set("Scroll", "track", box(rgb(0xe6dcc6, 0.6), CLEAR, 0, 4));
  for (const char* part : {"thumb", "thumb_hover", "thumb_held"}) theme->set("Scroll", part, box(rgb(0xc4ad7d), CLEAR, 0, 4));
  theme->set("Separator", "line", LINE);
  static const Font bold({"assets/fonts/Itim-Regular.ttf", "assets/fonts/Mitr-Regular.ttf"}, 0.035);
  theme->set_font("RichLabel/bold", bold);
  return theme;
}

Panel& card(Item& page, Text title, Rect at) {
  Panel& card = page.add<Panel>(raised(box(rgb(0xfffdf7, 0.9), LINE, 1, 16)));
  card.place(at);
  card.add<Label>(std::move(title), 17, LEAF).place({16, 10, at.width - 32, 24});
  return card;
}

void buttons(Panel& card) {
  struct { Look look; Text caption; } states[] = {
    {Look::NORMAL, both("Normal", "ปกติ")}, {Look::HOVER, both("Under the pointer", "ชี้อยู่")}, {Look::PRESSED, both("Held", "กดค้าง")},
    {Look::HOVER_PRESSED, both("Switched on", "เปิดอยู่")}, {Look::DISABLED, both("Disabled", "ใช้ไม่ได้")}, {Look::FOCUS, both("With the keyboard", "โฟกัส")},
  };
  for (int i = 0; auto& [look, caption] : states) {
    Button& button = card.add<Button>(caption, 17);
    button.place({16 + i % 2 * 186, 42 + i / 2 * 50, 178, 40});
    i++;
    if (look == Look::DISABLED) button.disabled = true;
    else if (look == Look::FOCUS) button.drawn.connect([&button](Canvas& canvas) { canvas.box(button.style(Look::FOCUS), button.bounds()); });
    else button.set_style(Look::NORMAL, button.style(look));
  }
  Picture coin = drawn("<circle cx=\"14\" cy=\"14\" r=\"12\" fill=\"#ffd257\" stroke=\"#d08c1d\" stroke-width=\"2\"/><circle cx=\"14\" cy=\"14\" r=\"7\" fill=\"none\" stroke=\"#e9a92c\" stroke-width=\"2\"/>");
  for (int i = 0; i < 4; i++) {
    Button& button = card.add<Button>(i == 3 ? both("A caption that is far too long for it", "คำบรรยายที่ยาวเกินกว่าปุ่มจะแสดงได้หมด") : exact("1,250"), 17);
    button.place({16 + i * 92, 196, 86, i == 1 ? 64 : 40});
    button.asks_for_room = false;
    if (i < 3) button.icon = coin, button.icon_width = 22, button.icon_side = i == 0 ? Button::LEFT : i == 1 ? Button::ABOVE : Button::RIGHT;
    if (i == 3) button.ellipsis = true;
  }
  for (int i = 0; i < 4; i++) {
    CheckBox& box = card.add<CheckBox>(i < 2 ? both("Glow", "แสงเรือง") : both("Shadows", "เงา"), i % 2 == 0);
    box.text_size = 17;
    box.place({16 + i % 2 * 186, 268 + i / 2 * 34, 170, 30});
    box.disabled = i >= 2;
  }
}

void fields(Panel& card) {
  auto field = [&](Text hint, Rect at) -> TextField& {
    TextField& made = card.add<TextField>(std::move(hint));
    made.text_size = 17;
    made.place(at);
    return made;
  };
  field(both("Your name", "ชื่อของคุณ"), {16, 42, 176, 38});
  TextField& focused = field("", {200, 42, 176, 38});
  focused.set_text(both("Selected", "เลือกอยู่").shown());
  after(focused, 0.1, [&focused] { focused.take_focus(), focused.select_all(); });
  TextField& secret = field("", {16, 90, 176, 38});
  secret.set_text("password"), secret.secret = true;
  TextField& disabled = field("", {200, 90, 176, 38});
  disabled.set_text(both("Cannot be changed", "แก้ไขไม่ได้").shown()), disabled.disabled = true;
  TextArea& area = card.add<TextArea>();
  area.text_size = 16;
  area.place({16, 138, 360, 78});
  area.set_text(both("Several lines, broken at words, and scrolled to the caret when there are more than fit.", "ข้อความหลายบรรทัดตัดตามคำไทย และเลื่อนตามเคอร์เซอร์เมื่อข้อความยาวเกินกว่าที่ช่องจะแสดงได้").shown());
  DropDown& list = card.add<DropDown>(std::vector<DropDown::Entry>{{both("One hour", "หนึ่งชั่วโมง"), 1}, {both("One day", "หนึ่งวัน"), 24}, {both("A week", "หนึ่งสัปดาห์"), 168}}, 1);
  list.text_size = 17;
  list.place({200, 228, 176, 40});
  after(list, 0.2, [&list] { list.press(); });
}

void ranges(Panel& card) {
  for (int i = 0; i < 2; i++) {
    Slider& slider = card.add<Slider>(0, 100, i ? 25 : 70);
    slider.place({16, 46 + i * 32, 170, 24});
    slider.editable = i == 0;
  }
  double shown[] = {0, 4, 60, 100};
  for (int i = 0; i < 5; i++) {
    Bar& bar = card.add<Bar>();
    bar.place({206, 46 + i * 20, 170, 12});
    if (i < 4) bar.value = shown[i]; else bar.busy = true;
  }
}

void texts(Panel& card) {
  float y = 40;
  auto label = [&](Text text, float height) -> Label& {
    Label& made = card.add<Label>(std::move(text), 17, INK);
    made.place({16, y, 380, height});
    y += height + 4;
    return made;
  };
  label(both("To the left", "ชิดซ้าย"), 24);
  label(both("In the middle", "ตรงกลาง"), 24).align = Across::CENTRE;
  label(both("To the right", "ชิดขวา"), 24).align = Across::RIGHT;
  label(both("One line that is much too long for its box ends with dots", "บรรทัดเดียวที่ยาวเกินกว่ากล่องจะลงท้ายด้วยจุดสามจุดเสมอทุกครั้ง"), 24).ellipsis = true;
  Label& wrapped = label(both("Two lines at most, broken at words, and what does not fit any more ends with dots as well, however long it is", "ไม่เกินสองบรรทัด ตัดตามคำไทยจากพจนานุกรม และส่วนที่เกินจะลงท้ายด้วยจุดสามจุดไม่ว่าข้อความจะยาวเพียงใดก็ตาม"), 50);
  wrapped.wrap = true, wrapped.most_lines = 2, wrapped.ellipsis = true;
  Label& outlined = label(both("WAVE 12", "เวฟ 12"), 44);
  outlined.text_size = 34, outlined.ink = WHITE, outlined.outline = rgb(0x5a3d12), outlined.outline_width = 4, outlined.shadow = rgb(0, 0.3), outlined.shadow_offset = {0, 3}, outlined.shadow_outline = 4;
  Label& rainbow = card.add<Label>("UR", 34);
  rainbow.place({210, y - 48, 100, 44});
  rainbow.ink = rgb(0xdb6388), rainbow.rainbow = *rainbow.ink;
  RichLabel& rich = card.add<RichLabel>(both("[b]Bold[/b], [i]slanted[/i], [u]underlined[/u], [color=#2f9a58]green[/color], [bgcolor=#fbecc9]marked[/bgcolor], [font_size=12]small[/font_size], [url=item:1][color=#2f76d2][Rusty Blade][/color][/url] and [rainbow freq=0.35 sat=0.8 val=0.8]every colour[/rainbow].\n[center]Centred[/center]\n[right]100[color=#e0424f]%[/color] right[/right]",
    "[b]ตัวหนา[/b] [i]ตัวเอียง[/i] [u]ขีดเส้นใต้[/u] [color=#2f9a58]สีเขียว[/color] [bgcolor=#fbecc9]เน้น[/bgcolor] [font_size=12]ตัวเล็ก[/font_size] [url=item:1][color=#2f76d2][ดาบสนิม][/color][/url] และ [rainbow freq=0.35 sat=0.8 val=0.8]สีรุ้งทุกตัวอักษร[/rainbow]\n[center]ตรงกลาง[/center]\n[right]100[color=#e0424f]%[/color] ชิดขวา[/right]"), 17);
  rich.ink = INK;
  rich.place({16, y, 380, 140});
}

void lists(Panel& card) {
  Scroll& list = card.add<Scroll>();
  list.place({16, 42, 380, 150});
  Column& rows = list.content().add<Column>(6);
  rows.size.x = 366;
  for (int i = 1; i <= 8; i++) {
    FittedPanel& row = rows.add<FittedPanel>(box(i % 2 ? PAPER : rgb(0xfbf3e0), LINE, 1, 8, {6, 10, 6, 10}));
    Row& parts = row.add<Row>(10);
    parts.add<Label>(fill("%d.", i), 16, MUTED);
    parts.add<Label>(both("A row of the list", "แถวในรายการ"), 16, INK).expands = true;
    parts.add<Label>(exact(format::grouped(i * 1250)), 16, LEAF);
  }
  list.set_offset({0, 30});
}

}  // namespace

SNAP_PAGE("controls") {
  Panel& ground = page.add<Panel>(BoxStyle::flat(rgb(0xf3ead6)));
  ground.size = {1280, 720};
  ground.theme = theme();
  buttons(card(ground, both("Buttons and switches", "ปุ่มและสวิตช์"), {20, 20, 392, 350}));
  ranges(card(ground, both("Sliders and bars", "แถบเลื่อนและแถบค่า"), {20, 386, 392, 160}));
  fields(card(ground, both("To write in", "ช่องเขียน"), {428, 20, 392, 420}));
  texts(card(ground, both("To read", "ข้อความ"), {836, 20, 424, 470}));
  lists(card(ground, both("A list", "รายการ"), {836, 506, 424, 200}));
  Panel& grid = card(ground, both("A grid", "ตาราง"), {428, 456, 392, 250});
  Grid& cells = grid.add<Grid>(5, 8, 8);
  cells.position = {16, 42};
  for (int i = 0; i < 10; i++) {
    Panel& cell = cells.add<Panel>(raised(box(Color::hsv(i / 10.0, 0.25, 1), WHITE, 2, 10)));
    cell.least = {64, 64};
  }
}
