#include "game/items/rates_sheet.h"
#include <numeric>
#include "game/goods/names.h"
#include "game/look/icon_visual.h"
#include "game/look/means.h"
#include "game/look/paper.h"
#include "game/look/rarity_ui.h"
#include "game/look/thai_wrap.h"
#include "game/rules/gem_rules.h"
#include "game/rules/inventory_rules.h"
#include "game/rules/tiers.h"

namespace rates_sheet {
namespace {

constexpr float EDGE = 28, FIRST = 112, ROW = 40, STRIP = 64, BUTTON = 46;

struct Sheet {
  float width;
  std::string icon;
  Text cost;
  std::array<std::string, 6> rates;                // by tier, as they are shown
  Text note;
  void (*add_strip)(Game& game, Node& body, float y, float width) = nullptr;  // between the rows and the note
};

void add_row(Game& game, Node& body, size_t tier, const std::string& rate, Rect at) {
  const Color tone = rarity_ui::COLORS[tier];
  Panel& row = named("Rate_" + std::string(tiers::ALL[tier]), slip(body, at, warm_glass::CREAM.alpha(0.85), 11));
  slip(row, {6, 7, 5, at.height - 14}, tone, 2.5f);
  pill(game, row, {20, 5, 50, 24}, exact(std::string(tiers::LETTERS[tier])), tone, WHITE, 14, CLEAR);
  game.label(row, names::tier(game, std::string(tiers::ALL[tier])), {84, 0, 200, at.height}, 17).aligned(Across::LEFT);
  game.heading(row, exact(rate), {at.width - 140, 0, 124, at.height}, 18).aligned(Across::RIGHT);
}

void open(Game& game, const Sheet& sheet) {
  const float inside = sheet.width - 2 * EDGE, after_rows = FIRST + ROW * 6 + 6;
  TextSetting setting;
  setting.width = inside;
  setting.wrap = true;
  const float note = set_text(sheet.note.shown(), game.font(), 14, setting)->extent.y, note_top = after_rows + (sheet.add_strip ? STRIP + 6 : 0);
  Panel& body = named("DrawRates", game.open_modal("DRAW RATES", note_top + note + 16 + BUTTON + 24, sheet.width));
  icon_visual::shadow(game.picture(body, sheet.icon, {EDGE, 72, 28, 28}));
  game.label(body, sheet.cost, {EDGE + 38, 72, inside - 38, 28}, 16, Game::INK_MUTED).aligned(Across::LEFT);
  for (size_t i = 0; i < sheet.rates.size(); i++) add_row(game, body, i, sheet.rates[i], {EDGE, FIRST + ROW * float(i), inside, ROW - 6});
  if (sheet.add_strip) sheet.add_strip(game, body, after_rows, sheet.width);
  Label& words = game.label(body, sheet.note, {EDGE, note_top, inside, note + 4}, 14, Game::INK_MUTED);
  words.wrap = true;
  as(Means::BACK, game.button(body, "Back", {(sheet.width - 254) / 2, body.size.y - BUTTON - 24, 254, BUTTON}, [&game] { game.menu_back(); }));
}

// What lies in the rock: seven kinds of gems, and a shard.
void add_gems(Game& game, Node& body, float y, float width) {
  constexpr float BESIDE = 24;
  const Value shard = inventory_rules::catalog()["aetherite"];
  const float each = (width - 2 * BESIDE) / float(gem_rules::TYPES.size() + 1);
  auto add = [&](size_t place, const std::string& icon, Text name) {
    const float x = BESIDE + each * float(place);
    PictureArea& gem = game.picture(body, icon, {x + each / 2 - 18, y, 36, 36});
    icon_visual::shadow(gem);
    gem.pointer = Pointer::STOP;
    gem.tip = name;
    Label& caption = game.label(body, std::move(name), {x + 2, y + 38, each - 4, 20}, 12, Game::INK_MUTED).aligned(Across::CENTRE);
    thai_wrap::fit(caption, 12, 8, 1);
  };
  for (size_t i = 0; i < gem_rules::TYPES.size(); i++)
    add(i, "assets/gems/v080/" + std::string(gem_rules::TYPES[i]) + ".png",
        english(gem_rules::definition(gem_rules::id_of(gem_rules::TYPES[i], "common"))["name"].text()));
  add(gem_rules::TYPES.size(), shard["icon"].text(), english(shard["name"].text()));
}

}  // namespace

void open_cards(Game& game, const Value& gacha) {
  game.menu_route("draw_rates", [&game, gacha] { open_cards(game, gacha); });
  std::array<std::string, 6> rates;
  for (const Value& tier : gacha["tiers"].items()) if (const int place = tiers::place(tier["id"].text()); place >= 0) rates[size_t(place)] = tier["rate_text"].text();
  const Text cost = fill(both("%d ticket per card", "การ์ดละ %d ตั๋ว"), gacha["ticket_cost_per_draw"].whole(1));
  open(game, {550, "assets/ui/imagegen_v0769/currency/ticket.png", cost, rates, "Per card / same rates for single and ten draws.\nNo pity or guaranteed rarity."});
}

void open_gems(Game& game) {
  game.menu_route("gem_rates", [&game] { open_gems(game); });
  const auto& weights = gem_rules::WEIGHTS;
  const double all = std::accumulate(weights.begin(), weights.end(), 0);
  std::array<std::string, 6> rates;
  for (size_t i = 0; i < weights.size(); i++) rates[i] = format::trimmed(100 * weights[i] / all, 3) + "%";
  open(game, {650, "assets/gems/v080/pick_axe.png", both("1 Pick Axe per dig", "ขุดครั้งละ 1 อีเต้อ"), rates,
              "SR: 7 gem types + Aetherite ×1, 0.625% each\nOther tiers: 7 gem types at equal odds, no guarantee\nDuplicate gems become fragments / Aetherite always goes to Materials", add_gems});
}

}  // namespace rates_sheet
