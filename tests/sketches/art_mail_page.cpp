// The mail tab with an opened letter.
#include "sketches/art_kit.h"
#include "stage/snap.h"

using namespace art;

namespace {

constexpr Color SYSTEM = rgb(0xe2edf8), PLAYER = rgb(0xfbe8df);
const std::string MAIL = BASE + "mail.png", CREW = BASE + "crew.png";

struct Letter { const char *subject, *sender, *date; bool read, player; std::vector<std::string> gifts; };

void row(Game& game, Panel& list, float y, const Letter& letter, bool open) {
  Button& row = game.button(list, Text(), {16, y, 352, 64}, {});
  if (open) warm_glass::select_button(row, 15);
  slip(row, {9, 9, 46, 46}, letter.player ? PLAYER : SYSTEM, 13, WHITE, 1);
  icon_visual::shadow(game.picture(row, letter.player ? CREW : MAIL, {15, 15, 34, 34}));
  if (!letter.read) slip(row, {46, 5, 13, 13}, ROSE, 6.5f, WHITE, 2);
  float room = 276 - 22 * float(letter.gifts.size());
  Label& subject = game.label(row, exact(letter.subject), {66, 9, room, 24}, 17, letter.read && !open ? Game::INK_MUTED : Game::INK).aligned(Across::LEFT);
  if (!letter.read) subject.set_font(ui_fonts::bold());
  subject.ellipsis = subject.clipped = true;
  game.label(row, exact(std::string(letter.sender) + "  ·  " + letter.date), {66, 34, room, 20}, 14, Game::INK_MUTED).aligned(Across::LEFT);
  float x = 340 - 22 * float(letter.gifts.size());
  for (const std::string& gift : letter.gifts) icon_visual::shadow(game.picture(row, gift, {x, 22, 20, 20})), x += 22;
}

void person(Game& game, Panel& reader, float x, Text role, const char* who, const char* uid, bool system) {
  Panel& panel = well(reader, {x, 60, 307, 44}, 13, 0.05);
  game.label(panel, std::move(role), {12, 0, 46, 44}, 14, Game::INK_MUTED).aligned(Across::LEFT);
  slip(panel, {56, 7, 30, 30}, system ? SYSTEM : PLAYER, 9, WHITE, 1);
  game.picture(panel, system ? MAIL : CREW, {60, 11, 22, 22});
  game.rich_label(panel, exact("[b]" + std::string(who) + "[/b]" + (*uid ? "  [color=#697277]UID " + std::string(uid) + "[/color]" : "")), {96, 11, 206, 24}, 16);
}

void money(Game& game, Panel& reader, float y, Text name, const std::string& picture, const char* amount, Color fill) {
  Panel& panel = slip(reader, {440, y, 208, 33}, fill, 11, WHITE, 1);
  icon_visual::shadow(game.picture(panel, picture, {7, 3, 27, 27}));
  game.label(panel, std::move(name), {42, 0, 80, 33}, 16).aligned(Across::LEFT);
  bold(game, panel, exact(amount), {100, 0, 96, 33}, 19, Game::INK, Across::RIGHT);
}

void mail(Game& game) {
  Panel& body = game.open_modal("MAIL", 654, 1120);
  Panel& list = game.panel(body, {20, 84, 384, 548}, Game::GLASS_CLEAR);
  well(list, {14, 12, 356, 46}, 14, 0.09);
  for (int i = 0; auto [caption, count] : {std::pair(Text("System"), 4), std::pair(Text("General"), 1), std::pair(Text("Old box"), 0)}) {
    Button& tab = game.button(list, Text(), {18.f + 116.f * float(i), 15, 116, 40}, {});
    if (!i) warm_glass::select_button(tab, 12);
    else warm_glass::color_button(tab, BoxStyle::flat(CLEAR, 12));
    Label& name = bold(game, tab, caption, {}, 16, i ? Game::INK_MUTED : Game::INK);
    float width = text_width(caption, ui_fonts::bold(), 16), left = (116 - width - (count ? 28 : 0)) / 2;
    name.place({left, 0, width + 2, 40});
    if (count) pill(game, tab, {left + width + 6, 10, 22, 21}, exact(count), ROSE, WHITE, 13);
    i++;
  }
  const std::vector<Letter> letters = {
      {"Thank you for the harvest!", "Trelvo!", "30/12", true, false, {TICKET, COIN, CASH}},
      {"Your Ember Gloves were sold", "Market", "30/12", false, false, {}},
      {"World Boss: place 12", "Trelvo!", "29/12", false, false, {TICKET, COIN}},
      {"Welcome to the guild", "Trelvo!", "28/12", false, false, {COIN}},
      {"Patch notes 1.0", "Trelvo!", "27/12", true, false, {}}};
  for (float y = 70; const Letter& letter : letters) row(game, list, y, letter, y < 71), y += 72;
  Button& write = game.button(list, "Write mail", {16, 484, 352, 50}, {}, 20);
  BoxStyle honey = warm_glass::surface(dyed(ui_theme::PRIMARY.lighter(0.35)), WHITE, 16);
  honey.sheen = warm_glass::DARK ? 0.08f : 0.4f, honey.margin = write.style(Look::NORMAL).margin;
  warm_glass::cast_shadow(honey, warm_glass::Height::BUTTON);
  warm_glass::color_button(write, honey);
  write.icon = pictures::load(MAIL), write.icon_width = 28, write.icon_shadow = icon_visual::SHADOW;

  // The letter is a sheet of its own: nothing on the page is whiter.
  Panel& reader = sheet(body, {418, 84, 674, 548}, 20);
  Label& subject = game.heading(reader, "Thank you for the harvest!", {24, 14, 420, 36}, 26);
  pill(game, reader, {36 + text_width(subject.text, subject.font(), subject.text_size), 19, 78, 28}, "System", SYSTEM, rgb(0x4d77a3), 15);
  game.label(reader, exact("30/12/2026 18:05"), {490, 18, 160, 28}, 15, Game::INK_MUTED).aligned(Across::RIGHT);
  person(game, reader, 23, "From", "Trelvo!", "", true);
  person(game, reader, 343, "To", "Mali", "208 415", false);

  Panel& letter = slip(reader, {23, 118, 628, 176}, rgb(0xfffbf0), 16, rgb(0xf0e2c2), 1);
  letter.add<Drawing>([](Canvas& canvas) {  // ruled like writing paper, with a corner of the envelope's heart
    float pitch = ui_fonts::regular().line_height(17) + 5;
    for (int i = 1; i < 7; i++) if (10 + pitch * float(i) < 168) canvas.line({18, 10 + pitch * float(i)}, {610, 10 + pitch * float(i)}, 1, warm_glass::DARK ? WHITE.alpha(0.08) : rgb(0xe9d8b0, 0.6));
  });
  PictureArea& stamp = game.picture(letter, "assets/farm/v088/foods/golden_soup.png", {528, 80, 86, 86});
  stamp.rotation = 0.12, icon_visual::shadow(stamp);
  Label& words = game.label(letter, "Dear defender,\nthe barns are full, and half of it grew behind your wall. We packed\na basket for you: draw a card, feed the cat, rest a little.\nSee you at the fire tonight!", {20, 12, 590, 150}, 17);
  words.line_gap = 5;
  game.label(letter, "Your camp", {320, 12 + 4 * (ui_fonts::regular().line_height(17) + 5), 190, 24}, 17, inked(BROWN)).align = Across::RIGHT;

  bold(game, reader, "Attached items", {24, 314, 130, 20}, 15, BROWN);
  reader.add<Drawing>([](Canvas& canvas) { canvas.line({150, 325}, {650, 325}, 1.5, rgb(0xe3d3b2)); });
  reward_tiles(game, reader, {23, 344, 236, 72}, dict_of("tickets", 10, "card_box_rare_sr", 1, "corn", 24));
  for (float x : {269, 351}) well(reader, {x, 344, 72, 72}, 14, 0.06);
  money(game, reader, 344, "Gold", COIN, "12,500", rgb(0xffeebb));
  money(game, reader, 383, "Cash", CASH, "150", rgb(0xd8f0d8));

  game.label(reader, "Deleted in 29 days", {24, 476, 360, 24}, 15, Game::INK_MUTED).aligned(Across::LEFT);
  Button& claim = game.button(reader, "Claim", {431, 476, 220, 54}, {}, 24);
  claim.icon_width = 32;
}

}  // namespace

SNAP_SKETCH("art_mail") { mail(lobby(page)); }
SNAP_SKETCH("art_mail_dark") { mail(lobby(page, "honey_dark")); }
