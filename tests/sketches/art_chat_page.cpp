// The lobby chat, open, with a player's card beside it. Look at it with --thai.
#include "engine/controls/field.h"
#include "engine/controls/scroll.h"
#include "sketches/art_kit.h"
#include "stage/snap.h"

using namespace art;

namespace {

constexpr Rect CHAT{16, 360, 384, 340};
constexpr Color ONLINE = rgb(0x55c071);

// ---- the chat ----

void tabs(Game& game, Panel& chat) {
  const std::tuple<Text, std::string, float> channels[] = {{"All", "", 62}, {"Guild", "", 58}, {"Whisper", BASE + "mail.png", 84}, {"System", "assets/ui/glass_ink_v085/actions/shield.png", 82}};
  float x = 8;
  int place = 0;
  for (const auto& [caption, icon, width] : channels) {
    Button& tab = game.button(chat, caption, {x, 9, width, 30}, {}, 15);
    warm_glass::apply_button(tab, 11);
    if (!place++) warm_glass::select_button(tab, 11);
    tab.icon = icon.empty() ? Picture() : pictures::load(icon);
    tab.icon_width = 16, tab.icon_gap = 3;
    x += width + 4;
  }
  for (float cx : {314.f, 347.f}) {
    Button& corner = game.button(chat, Text(), {cx, 9, 30, 30}, {});
    warm_glass::apply_button(corner, 11);
    if (cx < 340) game.picture(corner, BASE + "settings.png", {5, 5, 20, 20});
    else game.picture(corner, "assets/ui/imagegen_v0769/chevron_down.png", {7, 7, 16, 16});
  }
}

void pinned(Game& game, Panel& chat) {
  Panel& row = glowing(chat, {8, 45, 368, 38}, 12, 7);
  icon_visual::shadow(game.picture(row, BASE + "boss.png", {8, 4, 30, 30}));
  Label& words = bold(game, row, fill("World Boss is open · %d tries left", 2), {44, 0, 232, 38}, 14, rgb(0x7a5a10));
  words.ellipsis = true;
  Button& join = game.button(row, "Join", {282, 5, 78, 28}, {}, 15);
  warm_glass::gold_button(join);
  join.icon = Picture();
  join.add<Drawing>([](Canvas& canvas) {  // the light that runs around it
    Vec2 line[16];
    Color colors[16];
    for (int i = 0; i < 16; i++) line[i] = {20 + 3.1f * i, 0.5f}, colors[i] = rgb(0xfff6cc, i / 15.0);
    canvas.lines(line, 2.5f, colors);
    soft_spot(canvas, {66, 0.5f}, {7, 7}, rgb(0xffe08a, 0.9));
  });
}

struct Line { const char *channel, *who, *words; int kind; };  // 0 other, 1 guild, 2 system, 3 whisper
std::string marked(const Line& line) {
  const char* tags[] = {"#8a97a6", "#3fa55b", "#d79a2b", "#c0569e"};
  std::string text = "[font_size=12][color=" + std::string(tags[line.kind]) + "][lb]" + line.channel + "][/color][/font_size] ";
  if (*line.who) text += "[color=" + std::string(warm_glass::DARK ? "#8fb8f0" : "#3b6fb6") + "][b]" + line.who + ":[/b][/color] ";
  std::string ink = line.kind == 1 ? (warm_glass::DARK ? "#a4dfb0" : "#1f6b35") : "";
  return text + (ink.empty() ? line.words : "[color=" + ink + "]" + line.words + "[/color]");
}

void messages(Game& game, Panel& chat) {
  const Line lines[] = {
      {"ทั้งหมด", "นก", "เมื่อวานได้ของดีเยอะเลย", 0},
      {"กิลด์", "มิ้นท์", "รดน้ำแปลงให้แล้วน้า", 1},
      {"ทั้งหมด", "บีม", "สวัสดีตอนเที่ยงครับทุกคน", 0},
      {"ทั้งหมด", "นก", "บอสโลกหกโมงเย็น ใครไปบ้าง?", 0},
      {"กิลด์", "ตาล", "ซุปเสร็จแล้วนะ มากินกันก่อนลุย!", 1},
      {"ระบบ", "", "Mali สุ่มได้ [color=#c9771f][b][lb]เจน · SSR][/b][/color] จากซองการ์ด", 2},
      {"ทั้งหมด", "พลอย", "ฟักทองรอบแรกใกล้ได้เก็บแล้ว ใครอยากได้เมล็ดบอกนะ", 0},
      {"ทั้งหมด", "บีม", "เพิ่งได้ [rainbow freq=0.35 sat=0.8 val=0.8][b][lb]ซากิ · UR][/b][/rainbow] มือสั่นเลย", 0},
  };
  Panel& ground = slip(chat, {8, 89, 368, 202}, WHITE.alpha(warm_glass::DARK ? 0.05 : 0.62), 12, WHITE.alpha(0.8), 1);
  // From the newest up, as the list does when something arrives.
  float foot = 197;
  for (int i = int(std::size(lines)) - 1; i >= 0; i--) {
    RichLabel& label = game.rich_label(ground, exact(marked(lines[i])), {12, 0, 346, 20}, lines[i].kind == 2 ? 13 : 15);
    label.line_gap = -2;
    float height = label.height_at(346);
    foot -= height;
    label.place({12, foot, 346, height});
    // The player whose card is open: the line stays marked, so that the eye finds its way back.
    if (i == 6) slip(ground, {5, foot - 2, 358, height + 4}, rgb(0xffe7a6, 0.8), 8, rgb(0xf0c95a, 0.9), 1).behind_parent = false, label.z = 1;
    foot -= 5;
  }
}

void writing(Game& game, Panel& chat) {
  TextField& field = named("ChatInput", chat.add<TextField>());
  field.place({8, 297, 320, 36});
  field.text_size = 15, field.placeholder = "Type a message...";
  warm_glass::bright_field(field, 12);
  Button& send = named("ChatSend", game.button(chat, Text(), {334, 297, 42, 36}, {}));
  warm_glass::green_button(send);
  game.picture(send, "assets/ui/glass_ink_v085/actions/play.png", {10, 7, 22, 22});
}

void chat(Game& game) {
  Panel& chat = named("LobbyChat", game.panel(game, CHAT, Game::GLASS_SOLID));
  slip(chat, {168, -3, 48, 5}, WHITE.alpha(0.9), 2.5f);
  tabs(game, chat), pinned(game, chat), messages(game, chat), writing(game, chat);
}

// ---- the card ----

void player_card(Game& game) {
  // The lobby steps back; the chat, where the name was pressed, stays in the light. Multiplied, not veiled: a veil turns it grey.
  game.add<ScreenCopy>().blur = 1.2f;
  ColorArea& veil = game.add<ColorArea>(WHITE);
  veil.place({0, 0, 1280, 720});
  veil.material = Material::of("card_veil", "", R"(
    vec2 q = abs(uv * vec2(1280.0, 720.0) - vec2(208.0, 530.0)) - vec2(192.0, 170.0);
    float far = smoothstep(3.0, 34.0, length(max(q, 0.0)));
    return vec4(screen(vec2(0.0)).rgb * mix(vec3(1.0), vec3(0.52, 0.66, 0.66), far), far > 0.0 ? 1.0 : 0.0);)");
  warm_glass::look_through(game, warm_glass::Behind::PAGE);
  BoxStyle style = BoxStyle::flat(dyed(rgb(0xfffaf0)), 24);
  style.border = warm_glass::BORDER, style.border_width = 2;
  warm_glass::cast_shadow(style, warm_glass::Height::PAGE);
  Panel& card = named("PlayerCard", game.add<Panel>(style));
  card.place({424, 143, 640, 434});

  // Behind the portrait the hero's own colour, running out into the paper.
  Control& light = card.add<Control>();
  light.place({2, 2, 636, 430});
  light.clips = true, light.clip_radius = 22;
  light.add<Drawing>([](Canvas& canvas) {
    soft_spot(canvas, {132, 178}, {250, 250}, hero_colour("joy").mix(rgb(0xff9cc0), 0.25).alpha(warm_glass::DARK ? 0.3 : 0.85));
    canvas.gradient({0, 0, 636, 56}, rgb(0x3fa3a0), rgb(0x2b8587), rgb(0x236f75), rgb(0x2f8f8c));  // the team's colour
    canvas.rect({0, 55, 636, 2}, rgb(0xffffff, 0.55));
  });
  Panel& plate = slip(card, {18, 12, 36, 36}, WHITE, 11);
  game.picture(plate, BASE + "crew.png", {4, 4, 28, 28});
  game.heading(card, both("Player profile", "โปรไฟล์ผู้เล่น"), {66, 12, 300, 36}, 22, WHITE);
  game.button(card, "X", {584, 11, 40, 38}, {});

  hero_face(game, card, {134, 164}, 80, "joy", ONLINE);
  bold(game, card, exact("พลอย"), {20, 254, 228, 34}, 25, Game::INK, Across::CENTRE);
  Text here = both("Online", "ออนไลน์");
  float width = text_width(here, ui_fonts::bold(), 15) + 16, x = 134 - width / 2;
  card.add<Drawing>([x](Canvas& canvas) { canvas.disc({x + 5, 300}, 5, ONLINE); });
  bold(game, card, here, {x + 16, 289, 120, 22}, 15, rgb(0x3a8d55));
  game.label(card, exact("UID 10482913"), {20, 311, 228, 20}, 14, Game::INK_MUTED).aligned(Across::CENTRE);

  Panel& facts = slip(card, {264, 74, 356, 254}, WHITE, 18, WHITE, 1);
  BoxStyle white = facts.style;
  warm_glass::cast_shadow(white, warm_glass::Height::BUTTON);
  facts.style = white;
  struct Fact { Text name, value; };
  const Fact rows[] = {{both("Level", "เลเวล"), exact("Lv.34")}, {both("Account CP", "CP บัญชี"), exact("62,480")}, {both("Guild", "กิลด์"), exact("จิ้งจอกตะวัน")}, {both("Country", "ประเทศ"), exact("ไทย")}};
  for (int i = 0; i < 4; i++) {
    float y = 5.f + 61 * i;
    game.label(facts, rows[i].name, {20, y, 130, 61}, 16, Game::INK_MUTED).aligned(Across::LEFT);
    Label& value = bold(game, facts, rows[i].value, {150, y, 186, 61}, 21, i == 1 ? rgb(0xa8720c) : Game::INK, Across::RIGHT);
    if (i == 2) game.picture(facts, "assets/ui/guild_v0821/fox.png", {336 - text_width(value.text, value.font(), 21) - 38, y + 15, 30, 30});
    if (i == 1) bold(game, facts, exact("CP"), {150, y, 186 - text_width(value.text, value.font(), 21) - 10, 61}, 15, rgb(0xa8720c), Across::RIGHT);
    if (i) facts.add<Drawing>([y](Canvas& canvas) { canvas.line({18, y}, {338, y}, 1, warm_glass::DARK ? WHITE.alpha(0.15) : rgb(0x6b5431, 0.15)); });
  }
  // "Add friend" is the one to press; "Block" is there, but quiet until the pointer is over it.
  Button& add = named("PlayerCardAction0", game.button(card, both("Add friend", "เพิ่มเพื่อน"), {22, 360, 191, 54}, {}, 20));
  warm_glass::green_button(add);
  named("PlayerCardAction1", game.button(card, both("Whisper", "กระซิบ"), {225, 360, 191, 54}, {}, 20));
  Button& block = named("PlayerCardAction2", game.button(card, both("Block", "บล็อก"), {428, 360, 190, 54}, {}, 20));
  BoxStyle red = warm_glass::surface(dyed(rgb(0xfbd9d3)), rgb(0xf3b7ae), 14);
  warm_glass::cast_shadow(red, warm_glass::Height::BUTTON);
  warm_glass::color_button(block, red, 0, 0.08);
  for (Look look : ALL_LOOKS) block.set_ink(look, inked(rgb(0x8a3d34)));
}

void chat_page(Item& page, std::string_view theme = ui_theme::DEFAULT) {
  Game& game = lobby(page, theme);
  chat(game);
  player_card(game);
}

}  // namespace

SNAP_SKETCH("art_chat") { chat_page(page); }
SNAP_SKETCH("art_chat_dark") { chat_page(page, "honey_dark"); }
