#include "game/gacha/combine_page.h"
#include <algorithm>
#include <unordered_map>
#include "engine/canvas/canvas.h"
#include "game/fight/active_hero.h"
#include "game/gacha/combine_altar.h"
#include "game/gacha/combine_help.h"
#include "game/gacha/combine_results.h"
#include "game/gacha/combine_stages.h"
#include "game/gacha/combine_things.h"
#include "game/gacha/combine_waits.h"
#include "game/gacha/receipts_page.h"
#include "game/gacha/reveal_page.h"
#include "game/goods/announce_popup.h"
#include "game/goods/gear_tile.h"
#include "game/goods/small_glows.h"
#include "game/hub/places.h"
#include "game/look/camp_corner.h"
#include "game/look/icon_visual.h"
#include "game/look/means.h"
#include "game/look/menu_icons.h"
#include "game/look/motion.h"
#include "game/look/nothing_yet.h"
#include "game/look/notification_dot.h"
#include "game/look/ornaments.h"
#include "game/look/paper.h"
#include "game/look/question.h"
#include "game/look/rarity_ui.h"
#include "game/look/seen_rows.h"
#include "game/look/ui_fonts.h"
#include "game/rules/card_rewards.h"
#include "game/rules/fusion_picks.h"
#include "game/rules/fusion_rules.h"
#include "game/rules/monster_cards.h"
#include "game/rules/player_profile.h"
#include "game/rules/refusals.h"
#include "game/rules/stash_rules.h"
#include "game/rules/tiers.h"

namespace combine_page {
namespace {

using combine_things::Mode;
using combine_things::MODES;

using fusion_rules::FUSE;
constexpr Rect LEFT{16, 70, 574, 586}, RIGHT{604, 70, 560, 586};
constexpr Color PICKED = rgb(0xdcf3d0), PICKED_RIM = rgb(0x62b277), BROWN = rgb(0x6a5326);

// What there is to choose from.
struct Pools {
  Value all;                                     // of the mode and rarity, with monsters of every stage
  Value listed;                                  // what the list shows
  Value picks;                                   // what "+", "Max" and "Auto Pick" may take
};

Pools pools_of(const Game& game, const Look& look) {
  Pools pools;
  pools.all = pools.listed = fusion_rules::available(*game.profile, game.content, look.mode, look.tier);
  if (look.mode == "monsters") pools.listed = combine_stages::shown(combine_stages::in_stage(pools.all, look.stage));
  pools.picks = fusion_picks::pick_pool(game.profile->state, look.mode, pools.listed);
  return pools;
}

// Copies that have gone meanwhile are not picked any more.
Value still_there(const Value& selected, const Value& available) {
  std::unordered_map<std::string, int> left;
  for (const Value& id : available.items()) left[id.text()]++;
  Value kept = Value::list();
  for (const Value& id : selected.items()) if (left[id.text()]-- > 0) kept.push(id);
  return kept;
}

// `before`: what was picked until the press that builds the page anew.
void show(Game& game, const Look& look, const Value& before);

void pick(Game& game, const Look& look, const Value& selected) {
  Look next = look;
  next.selected = selected;
  show(game, next, look.selected);
}

// Another rarity, mode or stage: nothing of what was picked fits there.
void turn_to(Game& game, Look look) {
  look.selected = Value::list();
  game.turn_page();
  open(game, look);
}

// ---- the presses that change something ----

void show_results(Game& game, const Value& results) {
  active_hero::refresh(game);
  combine_results::open(game, results);
}

void run(Game& game, const Value& quote, bool confirmed) {
  const Value results = fusion_rules::execute(*game.profile, game.content, quote, game.rng, confirmed);
  if (!results.empty()) {
    announce_popup::rare_drops(game, results, "fusion");
    return show_results(game, results);
  }
  if (reveal_page::waiting(game, "fusion_rules.execute")) return;  // the press runs again with the answer
  notice(game, "COMBINE", "Fusion could not be saved. No materials were consumed.");
}

void claim_guarantee(Game& game, const Look& look) {
  PlayerProfile& profile = *game.profile;
  profile.error.clear();
  const Value results = fusion_rules::claim_guarantee_all(profile, game.content, look.mode, look.tier, game.rng);
  if (!results.empty()) return show_results(game, results);
  if (reveal_page::waiting(game, "fusion_rules.claim_guarantee_all")) return;
  const bool full = !combine_things::mode(look.mode).cards && stash_rules::room(profile.state) <= 0;
  if (full) profile.error = refusals::NO_ROOM;  // the server does not say why; the points stay
  if (!profile.error.empty()) notice(game, "COMBINE", english(profile.error));
}

// ---- the left side: altar, guarantee, Fuse ----

void add_guarantee(Game& game, Panel& ground, const Look& look) {
  constexpr Rect BAR{18, 40, 404, 18};
  constexpr int MARKS = 6;
  const int64_t limit = std::max<int64_t>(1, fusion_rules::config()["pity_limits"][look.tier].whole());
  const std::string key = fusion_rules::key(look.mode, look.tier);
  const int64_t points = game.profile->state["fusion_pity"][key].whole();
  named("FusionGuarantee", game.heading(ground, fill("GUARANTEE  %d / %d", points, limit), {18, 8, 400, 28}, 18, lit(BROWN))).aligned(Across::LEFT);
  well(ground, BAR, 9, 0.12);
  if (points > 0) {
    const double share = std::min(1.0, double(points) / double(limit));
    Panel& bar = slip(ground, {BAR.x, BAR.y, std::max(BAR.height, BAR.width * float(share)), BAR.height}, warm_glass::AMBER, 9, rgb(0xfff0b8), 1.5f);
    BoxStyle full = bar.style;
    full.sheen = 0.6f;
    full.shadow = rgb(0xffa01e, 0.6);
    full.shadow_size = 8;
    bar.style = full;
  }
  for (int i = 1; i < MARKS; i++) slip(ground, {BAR.x + BAR.width * float(i) / MARKS, BAR.y + 3, 1.5f, 12}, rgb(0x7a4f0a, 0.2), 0);

  auto ripe = [&game, key, limit] { return !game.profile->loadout_locked && game.profile->state["fusion_pity"][key].whole() >= limit; };
  Button& claim = named("FusionClaimGuaranteeAll", game.button(ground, "Claim All", {436, 12, 122, 48}, [&game, look] { claim_guarantee(game, look); }, 17));
  as(Means::CLAIM, claim);
  claim.disabled = !ripe();
  notification_dot(claim, ripe);
}

// At the foot of the button, whose caption makes room for it.
void add_chance(Game& game, Button& fuse) {
  constexpr float HIGH = 26;
  for (::Look look : ALL_LOOKS) {
    BoxStyle style = fuse.style(look);
    style.margin = {0, 8, HIGH - 6, 8};
    fuse.set_style(look, style);
  }
  const Text words = fill(both("%s%% chance each", "โอกาสชุดละ %s%%"), format::trimmed(100 * fusion_rules::chance(), 1));
  named("FusionChance", game.heading(fuse, words, {0, fuse.size.y - HIGH - 3, fuse.size.x, HIGH}, 16, fuse.ink(fuse.disabled ? ::Look::DISABLED : ::Look::NORMAL))).aligned(Across::CENTRE);
}

void add_foot(Game& game, Panel& left, const Look& look) {
  Panel& ground = sheet(left, {0, 408, LEFT.width, 178}, 18);
  add_guarantee(game, ground, look);
  const size_t count = look.selected.size();
  const bool whole = count >= FUSE && count % FUSE == 0;

  Button& clear = named("FusionClear", game.button(ground, "Clear", {18, 78, 112, 82}, [&game, look] { pick(game, look, Value::list()); }, 17));
  clear.icon_side = Button::ABOVE;
  clear.icon_width = 30;
  clear.disabled = count == 0;

  Button& fuse = named("FusionStart", game.button(ground, "Fuse", {142, 78, 346, 82}, [&game, look] { confirm(game, look); }, 36));
  if (whole) fuse.text = fill(both("Fuse ×%d", "ผสม ×%d"), count / FUSE);
  warm_glass::gold_button(fuse);
  fuse.icon = pictures::load("assets/ui/imagegen_v0769/base/fusion.png");
  fuse.icon_width = 52;
  fuse.icon_gap = 14;
  fuse.icon_shadow = icon_visual::SHADOW;
  fuse.disabled = !whole || count > size_t(fusion_rules::max_per_fuse(look.mode)) || game.profile->loadout_locked;
  add_chance(game, fuse);
  if (!fuse.disabled) motion::call(fuse);

  Panel& page = static_cast<Panel&>(*left.parent());
  Button& help = named("FusionHelp", game.button(ground, "?", {500, 78, 58, 82}, [&game, page = Handle<Panel>(page), mode = look.mode] { if (page) combine_help::open(game, *page, mode); }));
  help.titled(both("How fusion works", "วิธีการผสม"));
  help.icon_width = 30;                                  // as large as its neighbours
}

// ---- the right side: rarity, what there is, how it is picked ----

void add_tiers(Game& game, Panel& right, const Look& look) {
  for (size_t i = 0; i + 1 < tiers::ALL.size(); i++) {
    const std::string tier(tiers::ALL[i]);
    const Color tone = rarity_ui::COLORS[i];
    const bool open = tier == look.tier;
    Look next = look;
    next.tier = tier;
    const Rect at = game.pressable({10 + 107 * float(i), 10, 102, 44}, 50);
    Button& tab = named("FusionTier_" + tier, game.button(right, exact(std::string(tiers::LETTERS[i])), at, [&game, next] { turn_to(game, next); }, 20));
    BoxStyle style = open ? BoxStyle::flat(tone, 14) : paper::slip(tone.lighter(0.84), 14, tone.lighter(0.35), 1.5f);
    if (open) {
      style.border = WHITE;
      style.border_width = 3;
      style.shadow = tone.alpha(0.6);
      style.shadow_size = 12;
      style.sheen = 0.35f;
    }
    warm_glass::color_button(tab, style);
    for (::Look state : ALL_LOOKS) tab.set_ink(state, open ? WHITE : inked(tone.darker(0.18)));
    combine_waits::dot(game, tab, look.mode, tier);
  }
}

struct Entry { std::string id; size_t count = 0, picked = 0; };

std::vector<Entry> entries(const Value& pool, const Value& selected) {
  std::vector<Entry> all;
  std::unordered_map<std::string, size_t> place;
  for (const Value& id : pool.items()) {
    const auto [known, fresh] = place.try_emplace(id.text(), all.size());
    if (fresh) all.push_back({id.text()});
    all[known->second].count++;
  }
  for (const Value& id : selected.items()) if (auto known = place.find(id.text()); known != place.end()) all[known->second].picked++;
  return all;
}

BoxStyle tile_style(bool picked) {
  BoxStyle style = paper::slip(picked ? PICKED : WHITE.alpha(0.6), 14, picked ? PICKED_RIM : WHITE, picked ? 3 : 1.5f);
  if (!picked) return style;
  style.shadow = PICKED_RIM.alpha(0.5);
  style.shadow_size = 9;
  return style;
}

Button& add_card(Game& game, Node& row, const Look& look, const Entry& entry, Rect at, const Action& press) {
  Button& tile = game.button(row, Text(), at, press);
  const BoxStyle style = tile_style(entry.picked > 0);
  warm_glass::color_button(tile, style);
  tile.titled(fill("%s / %d selected", combine_things::name(game, look.mode, entry.id), entry.picked));
  const size_t left = entry.count - std::min(entry.count, entry.picked);
  Control& card = tile.add<Control>();
  card.place({6, 6, at.width - 12, at.height - 12});
  combine_things::add_picture(game, card, look.mode, look.tier, entry.id, {Vec2(), card.size});
  if (!left) card.add<Panel>(BoxStyle::flat(style.fill.alpha(0.58), 10)).cover_parent();  // one sheet: a name lies on a smaller one
  const float foot = game.is_small() ? 58 : 32;  // above the name
  ui_fonts::item_count(named("CardQuantity", game.label(tile, exact(left), {0, at.height - foot, at.width - 10, 28}, 24).aligned(Across::RIGHT)));
  if (entry.picked) pill(game, tile, {-5, -5, entry.picked > 9 ? 38.0f : 30.0f, 26}, exact(entry.picked), warm_glass::LEAF.darker(0.32), WHITE, 17, WHITE);
  return tile;
}

Button& add_piece(Game& game, Node& row, const Entry& entry, Rect at, const Action& press) {
  const Value& piece = game.profile->state["gear"][entry.id];
  Button& tile = gear_tile(game, row, piece, at, press, {.card = {.uid = entry.id}});
  if (piece["level"].whole() == 0) game.label(tile, exact("+0"), {0, at.height - 23, at.width - 7, 22}, 15, rgb(0x5a4c3a, 0.7)).aligned(Across::RIGHT);
  if (!entry.picked) return tile;
  warm_glass::color_button(tile, tile_style(true));
  tick(tile, {15, 15}, 11);
  return tile;
}

void add_entry(Game& game, Node& row, const Look& look, const Pools& pools, const Entry& entry, Rect at) {
  const Action press = [&game, look, pool = pools.listed, id = entry.id] { pick(game, look, fusion_picks::press(look.selected, pool, look.mode, id)); };
  Button& tile = combine_things::mode(look.mode).cards ? add_card(game, row, look, entry, at, press) : add_piece(game, row, entry, at, press);
  tile.name = "FusionMaterial_" + entry.id;
  if (!entry.picked) return;                     // there a finger that rests reads what the piece is
  tile.on_input([&game, look, id = entry.id](const InputEvent& event) {
    if (event.kind != InputEvent::PRESS || event.button != PointerButton::RIGHT) return false;
    at_frame_end(game, [&game, look, id] { pick(game, look, fusion_picks::take_back(look.selected, id)); });
    return true;
  });
}

void add_list(Game& game, Panel& right, const Look& look, const Pools& pools, float top) {
  const Mode& mode = combine_things::mode(look.mode);
  const Vec2 tile = mode.cards ? Vec2(116, 168) : Vec2(98, 98), apart = mode.cards ? Vec2(132, 179) : Vec2(105, 107), first = mode.cards ? Vec2(16, 8) : Vec2(10, 8);
  const auto all = std::make_shared<const std::vector<Entry>>(entries(pools.listed, look.selected));
  SeenRows& list = named("FusionMaterialsScroll", right.add<SeenRows>());
  list.place({4, top, 546, 478 - top});
  list.clip_radius = 8;
  if (all->empty()) {
    const Text words = both("Nothing of this rarity to combine yet", "ยังไม่มีของระดับนี้ให้ผสม");
    const Rect free{40, top, RIGHT.width - 80, 478 - top};
    if (mode.cards) camp_corner(game, right, {free.x, top + 70, free.width, 250}, "picnic", words);
    else nothing_yet(game, right, free, menu_icons::path("Combine"), words, 19);
    return;
  }
  const int columns = mode.columns, rows = (int(all->size()) + columns - 1) / columns;
  auto height = [rows, apart, first](int which) { return apart.y + (which == rows - 1 ? first.y : 0); };
  list.show(rows, height, [&game, look, pools, all, columns, tile, apart, first](Control& row, int which) {
    for (int i = 0; i < columns; i++) {
      const size_t place = size_t(which * columns + i);
      if (place < all->size()) add_entry(game, row, look, pools, (*all)[place], {first + apart * Vec2(i, 0), tile});
    }
  });
}

void add_picking(Game& game, Panel& right, const Look& look, const Pools& pools) {
  constexpr float TOP = 502, HIGH = 72;
  constexpr Rect LESS{10, TOP, 52, HIGH}, AMOUNT{69, TOP, 96, HIGH}, MORE{172, TOP, 52, HIGH}, MAX{231, TOP, 74, HIGH}, AUTO{312, TOP, 232, HIGH};
  const size_t count = look.selected.size();
  const int most = fusion_rules::max_per_fuse(look.mode);
  slip(right, {10, 490, 534, 2}, warm_glass::BROWN.alpha(0.08), 1);

  Button& less = named("FusionLess", game.button(right, "−", LESS, [&game, look] { pick(game, look, fusion_picks::less(look.selected)); }));
  less.titled(both("Remove one fuse (4)", "เอาออก 1 ชุด (4)"));
  less.disabled = count == 0;

  Panel& amount = named("FusionAmount", well(right, AMOUNT, 14, 0.07));
  game.heading(amount, exact(count), {0, 4, AMOUNT.width, 40}, 30, count ? lit(warm_glass::GOOD_INK) : Game::INK_MUTED).aligned(Across::CENTRE);
  game.label(amount, fill(exact("/ %d"), most), {0, 42, AMOUNT.width, 22}, 15, Game::INK_MUTED).aligned(Across::CENTRE);

  const Value longer = fusion_picks::more(look.selected, pools.picks, look.mode);
  Button& more = named("FusionMore", game.button(right, "+", MORE, [&game, look, longer] { pick(game, look, longer); }));
  more.titled(both("Add one fuse (4)", "เพิ่ม 1 ชุด (4)"));
  more.disabled = longer.size() <= count;

  const size_t possible = count ? fusion_picks::fill(look.selected, pools.picks, size_t(most)).size() : fusion_rules::pick_max(pools.picks, look.mode).size();
  Button& all = named("FusionMax", game.button(right, both("Max", "สูงสุด"), MAX,
      [&game, look, pool = pools.picks] { pick(game, look, fusion_picks::most(look.selected, pool, look.mode, game.art_rng)); }, 20));
  all.disabled = possible <= count;

  const bool enough = pools.picks.size() >= FUSE;
  const Text too_few = combine_things::mode(look.mode).cards ? Text("Need at least 4 cards") : Text("Need at least 4 items");
  Button& picks = named("FusionAutoPick", game.button(right, enough ? fill(both("Auto Pick (up to %d)", "เลือกอัตโนมัติ (สูงสุด %d)"), most) : too_few, AUTO, [&game, look, pool = pools.picks] {
    pick(game, look, fusion_picks::pick_anew(pool, look.mode, game.art_rng));
  }, 18));
  picks.icon = pictures::load("assets/ui/glass_ink_v085/actions/auto_pick.png");
  picks.icon_width = 34;
  picks.icon_gap = 8;
  picks.icon_shadow = icon_visual::SHADOW;
  picks.disabled = !enough;
}

// ---- the page ----

void add_head(Game& game, Panel& body, const Look& look) {
  constexpr std::array<float, MODES.size()> WIDE = {92, 114, 102, 122};  // each as its caption, so that all are written in one size
  const float high = game.is_small() ? 52 : 44;          // of the tabs, which stand on the page's right side
  const size_t waiting = card_rewards::pending(game.profile->state).size();
  Button& rewards = named("FusionReceipts", game.button(body, fill("Rewards (%d)", waiting), {252, 40 - high / 2, 158, high - 2}, [&game] { receipts_page::open(game); }, 17));
  rewards.icon = pictures::load("assets/ui/glass_ink_v085/actions/gift.png");
  rewards.icon_width = 26;
  rewards.icon_shadow = icon_visual::SHADOW;
  small_glows::rewards(game, rewards);
  float x = 612;
  for (size_t i = 0; i < MODES.size(); i++) {
    const Look next{.mode = MODES[i].id, .tier = look.tier};
    Button& tab = named("FusionMode_" + next.mode, game.folder_tab(body, english(MODES[i].caption), {x, 70 - high, WIDE[i], high}, [&game, next] { turn_to(game, next); }, next.mode == look.mode));
    tab.text_size = 16;
    tab.icon_width = 22;
    combine_waits::dot(game, tab, next.mode);
    x += WIDE[i] + 4;
  }
}

void show(Game& game, const Look& look, const Value& before) {
  const Pools pools = pools_of(game, look);
  game.menu_route("combine", [&game, look] { open(game, look); });
  Panel& body = game.open_modal("COMBINE", 672, 1180);
  add_head(game, body, look);
  Panel& left = named("FusionLeftPanel", body.add<Panel>());
  left.place(LEFT);
  combine_altar::add(game, left, look.mode, look.tier, look.selected, before);
  add_foot(game, left, look);

  Panel& right = named("FusionRightPanel", sheet(body, RIGHT, 18));
  add_tiers(game, right, look);
  constexpr float TOP = 62;
  const bool monsters = look.mode == "monsters";
  const float stages = game.is_small() ? 52 : 44, below = TOP + stages;  // how high their row is, and where the list begins then
  add_list(game, right, look, pools, monsters ? below : TOP);
  add_picking(game, right, look, pools);
  if (!monsters) return;
  auto choose = [&game, look](const std::string& stage) {
    Look next = look;
    next.stage = stage;
    turn_to(game, next);
  };
  combine_stages::add_row(game, right, {10, TOP, 534, stages - 6}, look.stage, pools.all, choose);
  combine_stages::add_sheet(game, right, {6, below, 546, 478 - below}, look.stage, pools.all, choose);
}

// As the player's record allows it now.
Look settled(const Game& game, Look look) {
  if (!tiers::known(look.tier)) look.tier = tiers::ALL.front();
  if (look.tier == tiers::ALL.back()) look.tier = tiers::ALL[tiers::ALL.size() - 2];
  look.mode = combine_things::mode(look.mode).id;
  if (look.mode != "monsters") look.stage.clear();
  else if (look.stage.empty()) look.stage = combine_stages::first();
  look.selected = still_there(look.selected, fusion_rules::available(*game.profile, game.content, look.mode, look.tier));
  return look;
}

}  // namespace

void open(Game& game, const Look& look) {
  if (const Value results = game.profile->state["fusion_pending"]; !results.empty()) return combine_results::open(game, results);
  const Look now = settled(game, look);
  show(game, now, now.selected);
}

void confirm(Game& game, const Look& look) {
  const Value quote = fusion_rules::quote(*game.profile, game.content, look.mode, look.tier, look.selected);
  if (quote.empty()) return;
  const int64_t upgraded = quote["upgraded"].whole();
  if (!upgraded) return run(game, quote, false);
  const Question question{.title = both("Fuse upgraded gear?", "ผสมอุปกรณ์ที่ตีบวกแล้ว?"),
                          .words = fill(both("%d of the picked items are +1 or higher. Their upgrades are lost when they are used up.", "มี %d ชิ้นที่ตีบวกแล้ว ถ้าถูกใช้ไป ค่าที่ตีบวกจะหายไปด้วย"), upgraded),
                          .yes = both("Fuse", "ผสม"), .warns = true};
  ask(game, question, [&game, quote] { run(game, quote, true); }, [&game, look] { open(game, look); });
}

// Whose stash is full is led to where most of it can be combined. Where all is too rare for that, another page helps.
void make_room(Game& game) {
  Look best;
  size_t most = FUSE - 1;
  for (const char* mode : {"gear", "gloves"}) {
    for (size_t tier = 0; tier + 1 < tiers::ALL.size(); tier++) {
      const Look look{.mode = mode, .tier = std::string(tiers::ALL[tier])};
      const size_t plain = pools_of(game, look).picks.size();
      if (plain <= most) continue;
      most = plain;
      best = look;
    }
  }
  if (most >= FUSE) open(game, best);
  else if (stash_rules::pages(game.profile->state) < stash_rules::MAX_PAGES) places::open(game, "shop");
  else places::open(game, "items", dict_of("tab", "gear"));
}

places::List places_here() {
  static const places::Place LIST[] = {
    {"make_room", [](Game& game, const Value&) { make_room(game); }},
    {"combine", [](Game& game, const Value& with) { open(game, {.mode = with["mode"].text("cards"), .tier = with["tier"].text("common")}); },
                [](const Game& game) { return combine_waits::waits(game.profile->state); }},
  };
  return LIST;
}

}  // namespace combine_page
