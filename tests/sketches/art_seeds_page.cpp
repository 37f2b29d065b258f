// The seed shop: every crop a bag in its own colour; the price is the button.
#include "game/look/seen_rows.h"
#include "sketches/art_greenhouse.h"
#include "stage/snap.h"

using namespace art;

namespace {

constexpr int LEVEL = 8;
struct Crop { const char *id, *name; int level, minutes, price; uint32_t tone; };
const Crop CROPS_SOLD[] = {
    {"carrot", "Carrot", 1, 3, 20, 0xffa64d}, {"lettuce", "Lettuce", 2, 5, 30, 0x8fd05c}, {"tomato", "Tomato", 3, 10, 45, 0xff7f78}, {"potato", "Potato", 4, 20, 60, 0xe0a873},
    {"wheat", "Wheat", 5, 30, 75, 0xefbf55}, {"corn", "Corn", 6, 60, 100, 0xffd23f}, {"bean", "Beans", 7, 90, 120, 0x6cc277}, {"mushroom", "Mushroom", 8, 120, 150, 0xd9806f},
    {"rice", "Rice", 9, 180, 180, 0xd2cc5e}, {"berry", "Camp Berry", 10, 240, 220, 0xab8ee6}, {"pepper", "Fire Pepper", 11, 360, 280, 0xff6f86}, {"pumpkin", "Pumpkin", 12, 480, 350, 0xff9350}};

Color name_ink(Color tone, double deep) { return warm_glass::DARK ? tone.lighter(0.55) : tone.darker(deep); }

// A sheet of the crop's colour with light in its middle, where the bag stands.
Panel& card(Game& game, Node& row, int place, Text name, Color tone, bool shut) {
  BoxStyle style = BoxStyle::flat(shut ? dyed(rgb(0xe9e2d4)) : dyed(tone.lighter(0.7)), 18);
  style.border = warm_glass::DARK ? tone.alpha(0.4) : WHITE, style.border_width = 2, style.sheen = warm_glass::DARK ? 0.05f : 0.45f;
  style.shadow = shut ? rgb(0x6b5431, 0.16) : tone.darker(0.45).alpha(0.34), style.shadow_size = 8, style.shadow_offset = {0, 3};
  Panel& card = row.add<Panel>(style);
  card.place({4 + 206 * place, 4, 196, 220});
  if (!shut) card.add<Drawing>([tone](Canvas& canvas) {
    soft_spot(canvas, {98, 96}, {88, 66}, warm_glass::DARK ? tone.alpha(0.4) : tone.lighter(0.25).alpha(0.85));
    soft_spot(canvas, {98, 146}, {52, 8}, tone.darker(0.55).alpha(0.45));
  });
  bold(game, card, std::move(name), {8, 10, 180, 24}, 18, shut ? Game::INK_MUTED : name_ink(tone, 0.62), Across::CENTRE);
  return card;
}

Button& price(Game& game, Panel& card, const std::string& icon, int amount, bool shut) {
  Button& buy = game.button(card, Text(), {14, 172, 168, 38}, {});
  warm_glass::apply_button(buy, 13);
  if (!warm_glass::DARK && !shut) for (Look look : {Look::NORMAL, Look::HOVER}) {  // glass would take the card's colour: paper stays the brightest thing on it
    BoxStyle paper = buy.style(look);
    paper.glass = false, paper.fill = look == Look::HOVER ? rgb(0xffdf94) : rgb(0xfffefb), paper.sheen = look == Look::HOVER ? 0.4f : 0;
    buy.set_style(look, paper);
  }
  buy.disabled = shut;
  Text words = exact(format::grouped(amount));
  float width = 28 + 7 + text_width(words, ui_fonts::bold(), 19), left = (168 - width) / 2;
  PictureArea& coin = game.picture(buy, icon, {left, 5, 28, 28});
  if (shut) coin.tint = WHITE.alpha(0.5);
  bold(game, buy, words, {left + 35, 0, 100, 38}, 19, shut ? Game::INK_MUTED : Game::INK);
  return buy;
}

void sprinkler(Game& game, Node& row) {
  const Color water = rgb(0x62bdf0);
  Panel& ground = card(game, row, 0, "Permanent sprinkler", water, false);
  icon_visual::shadow(game.picture(ground, KIT + "sprinkler.png", {44, 34, 108, 108}));
  bold(game, ground, exact("0/1"), {8, 146, 180, 22}, 15, rgb(0x2a6f9c), Across::CENTRE);
  price(game, ground, CASH, 300, false);
}

void crop(Game& game, Node& row, int place, const Crop& crop) {
  bool shut = crop.level > LEVEL;
  Panel& ground = card(game, row, place, english(crop.name), rgb(crop.tone), shut);
  PictureArea& bag = game.picture(ground, KIT + "seed_bag.png", {42, 34, 112, 112});
  PictureArea& sign = game.picture(ground, CROPS + crop.id + ".png", {69, 78, 58, 58});
  if (shut) {
    bag.tint = sign.tint = Color(0.94f, 0.96f, 1, 0.42f);
    game.picture(ground, BASE + "lock.png", {116, 108, 34, 34});
  } else icon_visual::shadow(bag), icon_visual::shadow(sign);
  Text terms = fill("Lv.%d · %d min", crop.level, crop.minutes);
  bold(game, ground, terms, {8, 147, 180, 20}, 14, shut ? rgb(0xb4523f) : name_ink(rgb(crop.tone), 0.55), Across::CENTRE);
  price(game, ground, COIN, crop.price, shut);
}

void shop(Game& game) {
  Panel& body = game.open_modal("SEED SHOP", 660, 1080, false);
  game.modal->find<ScreenCopy>("MenuBackdropCopy")->blur = 3;  // one is still in the greenhouse
  sign(game, body, KIT + "seed_bag.png");
  for (float right = 946; auto [icon, amount] : {std::pair(CASH, "320"), std::pair(COIN, "128,450")}) {
    float width = text_width(exact(amount), ui_fonts::bold(), 19) + 62;
    Panel& chip = sheet(body, {right - width, 17, width, 42}, 21);
    game.picture(chip, icon, {10, 6, 30, 30});
    bold(game, chip, exact(amount), {40, 0, width - 56, 42}, 19, Game::INK, Across::RIGHT);
    right -= width + 10;
  }
  Panel& ground = well(body, {16, 112, 1048, 532}, 18, 0.08);
  game.folder_tab(body, "Buy", {40, 72, 130, 41}, {}, true);
  game.folder_tab(body, "Sell", {176, 72, 130, 41}, {}, false);
  constexpr int IN_ROW = 5, GOODS = 1 + int(std::size(CROPS_SOLD));  // the sprinkler comes first
  SeenRows& goods = ground.add<SeenRows>();
  goods.place({9, 9, 1036, 514});
  goods.show((GOODS + IN_ROW - 1) / IN_ROW, [](int) { return 232.0f; }, [&game](Control& row, int which) {
    for (int i = which * IN_ROW; i < which * IN_ROW + IN_ROW && i < GOODS; i++) {
      if (i == 0) sprinkler(game, row);
      else crop(game, row, i % IN_ROW, CROPS_SOLD[i - 1]);
    }
  });
  // What was bought: a note that hangs from the page's upper rim, in nobody's way.
  Panel& note = slip(body, {405, -17, 270, 38}, rgb(0xc9efc0), 19, WHITE, 2);
  BoxStyle style = note.style;
  style.shadow = rgb(0x2d6b3a, 0.4), style.shadow_size = 10, style.shadow_offset = {0, 3}, style.sheen = 0.4f;
  note.style = style;
  game.picture(note, CROPS + "carrot.png", {14, 5, 28, 28});
  bold(game, note, fill(exact("%s %s ×%s"), "Bought", "Carrot", exact("10")), {44, 0, 212, 38}, 17, rgb(0x1f6b35), Across::CENTRE);
}

void point_at(Item& page, Vec2 place) {  // in the picture's own pixels
  after(page, 0.1, [&page, place] {
    InputEvent move;
    move.at = page.tree().size() * (place / Vec2(1280, 720));
    page.tree().send(move);
  });
}

}  // namespace

SNAP_SKETCH("art_seeds") { shop(greenhouse(page)), point_at(page, {450, 352}); }
SNAP_SKETCH("art_seeds_dark") { shop(greenhouse(page, "honey_dark", NIGHT)); }
