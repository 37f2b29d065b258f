// How a fight looks with everything that it has to show.
#include "sketches/battle_choices.h"
#include "sketches/battle_moment.h"
#include "stage/snap.h"

namespace {

using namespace battle_moment;
using namespace battle_hud;

Game& begin(Item& page, std::string_view theme) {
  page.scale = {1, 1}, page.position = {};  // the game fits itself into the window
  ui_theme::apply(theme);
  return page.add<Game>();
}

// A wave in the desert: three at the wall, a crowd behind them.
void desert(Game& game) {
  Field field(game, "desert_bunker", "jane", "fire", 0.2);
  const char* S = "stage_01";
  const Stand all[] = {
      {S, 0, {0, 318}, "attack", 4}, {S, 1, {0, 458}, "attack", 3, 0.7}, {S, 0, {0, 538}, "attack", 3},
      {S, 2, {566, 352}, "hit", 0, 0.4}, {S, 1, {604, 430}, "death", 2}, {S, 0, {552, 462}, "walk", 3, 0.8},
      {S, 1, {662, 318}, "walk", 5}, {S, 0, {704, 388}, "walk", 8}, {S, 2, {752, 458}, "hit", 0, 0.55}, {S, 1, {742, 536}, "walk", 2},
      {S, 0, {806, 326}, "walk", 1}, {S, 1, {838, 402}, "walk", 7}, {S, 2, {872, 520}, "walk", 4}, {S, 2, {900, 352}, "walk", 9},
      {S, 0, {946, 446}, "walk", 6}, {S, 1, {986, 320}, "walk", 0}, {S, 2, {1024, 398}, "walk", 3}, {S, 0, {1062, 478}, "walk", 10},
      {S, 1, {1100, 358}, "walk", 8}, {S, 0, {1128, 312}, "walk", 4}, {S, 2, {1162, 432}, "walk", 1}, {S, 1, {1216, 494}, "walk", 5}, {S, 0, {1222, 384}, "walk", 2},
  };
  for (const Stand& one : all) field.stand(one);
  const Vec2 muzzle = field.hero->muzzle();
  field.above->add<Drawing>([muzzle](Canvas& canvas) {
    flash(canvas, muzzle, -0.04);
    for (float far : {0.34f, 0.68f}) shot(canvas, muzzle.mix({566, 306}, far), -0.32);
    for (float far : {0.3f, 0.62f, 0.88f}) shot(canvas, muzzle.mix({752, 412}, far), 0.03);
    spark(canvas, {552, 312}, "critical", 0.2, 92);
    spark(canvas, {736, 414}, "headshot", 0.25, 70);
    spark(canvas, {604, 404}, "combo", 0.55, 80);
  });
  field.above->add<Numbers>(std::vector<Number>{
      {{566, 262}, "412!", Hit::CRITICAL, 0.22}, {{612, 372}, "96", Hit::PLAIN, 0.5}, {{752, 356}, "735!", Hit::HEADSHOT, 0.3}, {{760, 318}, "104", Hit::PLAIN, 0.62}, {{562, 224}, "98", Hit::PLAIN, 0.7}});
}

Run jane() {
  Run run;
  run.skills = {{"assets/ui/skills/jane_frag_grenade.png", "Frag Grenade", true, 0, 9, false, 0},
                {"assets/ui/skills/jane_steady_aim.png", "Steady Aim", true, 6.4, 15, true, 0},
                {"assets/ui/skills/jane_field_drill.png", "Field Drill", false, 0, 0, false, 0}};
  return run;
}

void hud(Game& game, const Palette& p, const Run& run) {
  warm_glass::look_through(game);
  top(game, p, run);
  bottom(game, p, run);
  buffs(game, p, {{"assets/ui/v087/food.png", 1, "", ""}, {run.skills.back().icon, 1, "", ""}, {"assets/items/field825/dawn_journal.png", 1, "", ""},
                  {"assets/items/run/red_potion.png", 0.6, "18s", ""}, {"assets/items/run/green_book.png", 1, "", "2"}});
  card_strip(game, p, run);
  chat_button(game, p);
  if (run.choose_card) choose_card(game);
  version(game);
}

}  // namespace

SNAP_SKETCH("battle_hud") {
  Game& game = begin(page, "honey_light");
  desert(game);
  hud(game, silver(), jane());
}
SNAP_SKETCH("battle_hud_dark") {
  Game& game = begin(page, "honey_dark");
  desert(game);
  hud(game, dark(), jane());
}
SNAP_SKETCH("battle_hud_sky") {
  Game& game = begin(page, "sky_light");
  desert(game);
  hud(game, tinted(rgb(0xa9cbf3)), jane());
}

void choices(Game& game, const Palette& p) {
  Run run = jane();
  run.choose_card = run.wood_level = false, run.drawing = true, run.level = 13, run.xp = 0.04;
  hud(game, p, run);
  stat_offer(game, p, 13, {Gain{"dex", "DEX % : +7%", "rare"}, Gain{"crit", "Critical Chance % : +2.5%", "sr"}, Gain{"max_hp", "Max HP % : +5%", "common"}});
  card_draw(game, p, run, {"dawn_lantern", "courier_goggles", "hunter_trophy"});
}
SNAP_SKETCH("battle_choices") {
  Game& game = begin(page, "honey_light");
  desert(game);
  choices(game, silver());
}

// ---- victory ----

namespace {

void art_side(Game& game, Panel& body) {
  Panel& corners = panel(body, {1, 1, 360, 612}, BoxStyle::none());  // wider than the column: only its left corners are seen
  corners.clips = true, corners.clip_radius = 15;
  Panel& column = panel(corners, {0, 0, 330, 612}, box(rgb(0x1d1430)));
  column.clips = true;
  // Won: the emptied part of the picture, and the hero before it. Lost: its right part (0.64), where the monsters stand, dimmed.
  PictureArea& stage = game.picture(column, "assets/ui_bg/stages/stage_01_1.jpg", {-0.14 * (1152 - 330), -36, 1152, 648}, true);
  stage.shadow = CLEAR;
  sunlight(column, {0, 0, 330, 612}, {165, 290}, rgb(0xfff0b8, 0.9), {.count = 20, .reach = 480}, Blend::NORMAL);
  column.add<Drawing>([](Canvas& canvas) {
    canvas.glow({165, 300}, 230, rgb(0xfff3c4, 0.85), rgb(0xffd98a, 0));
  });
  game.picture(column, "assets/heroes/jane/cheer.png", {-42, 92, 414, 513}, true).shadow = CLEAR;
  column.add<Drawing>([](Canvas& canvas) {
    const Color dark(0.055, 0.04, 0.12);
    auto fade = [&](float top, float foot, double from, double to) { canvas.gradient({0, top, 330, foot - top}, dark.alpha(from), dark.alpha(from), dark.alpha(to), dark.alpha(to)); };
    fade(330, 440, 0, 0.4), fade(440, 612, 0.4, 0.94);
    constexpr Color PAPER[] = {rgb(0xffb547), rgb(0x62c2b4), rgb(0xff7a6b), rgb(0xfff1b0), rgb(0x8e9cff)};
    for (int i = 0; i < 46; i++) {
      const Vec2 at{330 * maths::sine_hash(i + 3), 70 + 380 * maths::sine_hash(i + 90)};
      canvas.push(Transform::of(at, 6.3 * maths::sine_hash(i + 40), {1, 0.5 + 0.5 * maths::sine_hash(i + 61)}));
      canvas.box(box(PAPER[i % 5], CLEAR, 0, 1.5), {-4, -2.5, 8, 5});
      canvas.pop();
    }
  });
  BoxStyle ribbon = box(rgb(0xf2d29a), rgb(0xfff3c4), 2, 14, rgb(0x4a2a10, 0.45), 12, 4);
  ribbon.sheen = 0.5f;
  panel(column, {22, 24, 286, 58}, ribbon);
  middle(game.heading(column, "STAGE CLEAR!", {30, 24, 270, 58}, 31, rgb(0x5a3b16)));
  on_art::words(game, column, "Desert Bunker", {10, 492, 310, 40}, 27, Across::CENTRE);
  on_art::words(game, column, fill("Difficulty %d", 2), {10, 530, 310, 26}, 17, Across::CENTRE).ink = rgb(0xffe6b8);
  on_art::words(game, column, fill(exact("%s  %s"), Text("Time").shown(), "07:42"), {10, 556, 310, 26}, 17, Across::CENTRE).ink = rgb(0xffe6b8);
}

struct Reward { const char *picture, *name, *count; Color accent; };

void reward_tile(Game& game, Node& list, const Reward& reward, Rect at) {
  BoxStyle tile = box(reward.accent.lighter(0.84).alpha(0.95), reward.accent, 1, 10, rgb(0x2c3f46, 0.14), 4, 2);
  tile.border_width = Sides(1, 1, 1, 6);
  panel(list, at, tile);
  game.picture(list, reward.picture, {at.x + 14, at.y + 5, 42, 42}).shadow = icon_visual::SHADOW;
  Label& name = game.heading(list, english(reward.name), {at.x + 64, at.y, 158, at.height}, 16);
  name.align_down = Down::MIDDLE;
  fit(name, 16, 11);
  game.heading(list, exact(reward.count), {at.x + at.width - 92, at.y, 80, at.height}, 19, reward.accent.darker(0.35)).aligned(Across::RIGHT);
}

}  // namespace

SNAP_SKETCH("battle_victory") {
  Game& game = begin(page, "honey_light");
  desert(game);
  game.phase = Phase::WON;
  Panel& body = game.open_modal(Text(), 614, 1010);
  Control& light = body.add<Control>();
  light.place({331, 1, 678, 612});
  light.clips = true;
  light.add<Drawing>([](Canvas& canvas) {  // the page is lit from where the hero stands
    soft_spot(canvas, {60, 60}, {630, 420}, rgb(0xfff1c8, 0.85));
  });
  art_side(game, body);
  struct Figure { Text name; const char* value; };
  const Figure figures[] = {{"DAMAGE DEALT", "1.84m"}, {"ZOMBIES / BOSSES", "412 / 5"}, {"EQUIPMENT", "2"}};
  for (int i = 0; i < 3; i++) {
    Panel& tile = panel(body, {352 + 216 * i, 24, 204, 78}, warm_glass::paper(14));
    middle(game.label(tile, figures[i].name, {4, 8, 196, 20}, 13, Game::INK_MUTED));
    middle(game.heading(tile, exact(figures[i].value), {4, 28, 196, 44}, 30));
  }
  const Text counts = fill(exact("%s %d   /   %s %d   /   %s %d"), Text("Level"), 24, both("Headshots", "เฮดช็อต"), 186, both("Critical hits", "คริติคอล"), 342);
  middle(game.label(body, counts, {352, 108, 636, 24}, 15, Game::INK_MUTED));

  BoxStyle gold = box(rgb(0xfbe3a0), rgb(0xf0c95a), 2, 14, rgb(0xb5862a, 0.3), 8, 3);
  gold.sheen = 0.5f;
  panel(body, {352, 140, 636, 62}, gold);
  game.label(body, both("World boss damage test 30 s", "ทดสอบดาเมจเวิลด์บอส 30 วิ"), {370, 146, 300, 20}, 13, rgb(0x6b5426)).align_down = Down::MIDDLE;
  game.heading(body, exact("286,400"), {370, 164, 160, 34}, 25, rgb(0x4a3b22)).align_down = Down::MIDDLE;
  Label& record = game.heading(body, exact("New!!"), {482, 166, 80, 30}, 18, rgb(0x23a04a));
  record.align_down = Down::MIDDLE, record.outline = WHITE, record.outline_width = 2;
  game.button(body, both("View this stage's ranking", "ดูอันดับด่านนี้"), {744, 151, 230, 40}, {}, 15);

  game.heading(body, "ITEMS RECEIVED", {352, 212, 400, 30}, 18).align_down = Down::MIDDLE;
  const Reward rewards[] = {{"assets/items/gear/gloves_v1.png", "Gloves", "×1", rarity_ui::color("ssr")}, {"assets/items/gear/hat_v1.png", "Hat", "×1", rarity_ui::color("rare")},
                            {"assets/ui/imagegen_v0769/base/crystal.png", "Crystals", "×35", rgb(0x9a7fe0)}, {"assets/ui/imagegen_v0769/base/coin.png", "Gold", "×2,400", rgb(0xe0a63a)},
                            {"assets/items/materials/iron.png", "Iron", "×24", rgb(0x8f9ba8)}, {"assets/items/v081/account_exp.png", "EXP", "×320", rgb(0x5cb878)},
                            {"assets/items/v081/mithril.png", "Mithril", "×2", rgb(0x5fb0d8)}, {"assets/ui/v086/set_stone.png", "Set Stone", "×1", rgb(0xb48a6a)}};
  for (int i = 0; i < 8; i++) reward_tile(game, body, rewards[i], {352 + 322 * (i % 2), 246 + 60 * (i / 2), 314, 52});

  game.heading(body, fill(both("Profile Lv.%d · Talent Points +%d", "โปรไฟล์ Lv.%d · แต้มทาเลนต์ +%d"), 28, 1), {352, 488, 300, 30}, 15, rgb(0x23863e)).align_down = Down::MIDDLE;
  game.button(body, "Exit", {352, 528, 190, 62}, {}, 21);
  warm_glass::gold_button(game.button(body, "Continue", {554, 528, 434, 62}, {}, 26));
}

// ---- a boss ----

namespace {

void aura_card(Game& game, const Palette& p, const std::string& name, int percent, Color accent) {
  Panel& card = panel(game, {330, 126, 620, 112}, box(p.card.alpha(0.95), p.dark ? accent : accent.darker(0.15), 2, 16, BLACK.alpha(0.34), 16, 6));
  card.clips = true, card.clip_radius = 16;
  panel(card, {0, 0, 12, 112}, box(accent, CLEAR, 0, Corners(16, 0, 0, 16)));
  game.heading(card, both("BOSS HAS APPEARED", "บอสปรากฏตัว"), {28, 10, 320, 24}, 14, p.body_muted).align_down = Down::MIDDLE;
  game.label(card, both("Tap to close", "แตะเพื่อปิด"), {400, 10, 200, 24}, 13, p.body_muted).aligned(Across::RIGHT);
  const Text name_shown = exact("[color=#" + (p.dark ? accent.lighter(0.2) : accent.darker(0.45)).hex() + "]" + name + "[/color]");
  const Text sentence = both("[b]When %s appears, all monsters take [color=#%s]%d%%[/color] less damage[/b]",
                             "[b]เมื่อ %s ปรากฏตัว มอนสเตอร์ทุกตัวจะลดดาเมจที่ได้รับ [color=#%s]%d%%[/color][/b]");
  RichLabel& words = game.rich_label(card, fill(sentence, name_shown, p.dark ? "ff9a80" : "c8452f", percent), {28, 34, 572, 56}, 20);
  words.ink = p.value_ink, words.align_down = Down::MIDDLE;
  panel(card, {28, 99, 572, 4}, box(p.body_muted.alpha(0.25), CLEAR, 0, 2));
  panel(card, {28, 99, 405, 4}, box(accent, CLEAR, 0, 2));
}

// Saki's little meteors come out of a circle of fire and fall in arcs. The one that has landed bursts behind the boss, who
// stands before the light: the brightest thing on the screen never covers a face.
struct Meteor { Vec2 target; double far, arc; };
void meteors(Field& field, Vec2 burst, const std::vector<Meteor>& all) {
  const Vec2 from = field.hero->muzzle() + Vec2(16, -6);
  field.behind->add<Drawing>([](Canvas& canvas) { canvas.rect({0, 0, 1280, 720}, rgb(0x0d0a2e, 0.34)); });  // the world holds its breath
  field.behind->add<Drawing>([=](Canvas& canvas) {  // fire lights the ground before anything else shows
    auto pool = [&](Vec2 at, float radius, double strength) {
      soft_spot(canvas, at, {radius, 0.36f * radius}, rgb(0xff8a3a, strength));
    };
    pool(burst + Vec2(0, 30), 360, 0.85);
    pool(from + Vec2(20, 110), 200, 0.6);
    for (const Meteor& one : all) pool(from.mix(one.target, one.far) + Vec2(0, 90), 110, 0.5);
  }).blend = Blend::ADD;
  field.behind->add<Drawing>([=](Canvas& canvas) {
    const FrameClip hit = FrameClip::load("assets/vfx/saki_meteor/meteor_hit_%02d.png", 1, 24);
    canvas.glow(burst + Vec2(0, -60), 250, rgb(0xffe0a0, 0.9), rgb(0xff8a3a, 0));
    canvas.push(Transform::of(burst, 0, Vec2(1, 1) * 0.95));
    canvas.picture(hit.at(0.2), Rect{-352, -368, 704, 448});
    canvas.pop();
  });
  field.above->add<Drawing>([=](Canvas& canvas) {
    const FrameClip fly = FrameClip::load("assets/vfx/saki_meteor/meteor_fly_%02d.png", 1, 39), circle = FrameClip::load("assets/vfx/saki_magic/circle_fire_%02d.png", 1, 20, 12);
    canvas.glow(from, 88, rgb(0xffb04a, 0.7), rgb(0xff7a3a, 0));
    canvas.sprite(circle.at(0.3), Transform::of(from, 0, Vec2(0.6, 1) * 0.62));
    for (const Meteor& one : all) {
      const Vec2 span = one.target - from, side = span.unit().side();
      const Vec2 at = from + span * one.far + side * (one.arc * std::sin(maths::PI * one.far)), heading = span + side * (one.arc * maths::PI * std::cos(maths::PI * one.far));
      canvas.glow(at, 52, rgb(0xffb04a, 0.6), rgb(0xff7a3a, 0));
      canvas.push(Transform::of(at, heading.angle(), Vec2(1, 1) * 0.4));
      canvas.picture(fly.at(0.13 * one.far), Rect{-280, -80, 336, 160});
      canvas.pop();
    }
  });
}

void burn(Canvas& canvas, Vec2 at, int frame) {
  canvas.glow(at, 40, rgb(0xffa04a, 0.5), rgb(0xff7a3a, 0));
  canvas.picture(pictures::load("assets/vfx/heroes736/fire_" + std::to_string(frame) + ".png"), Rect{at.x - 24, at.y - 40, 48, 54});
}

}  // namespace

SNAP_SKETCH("battle_boss") {
  Game& game = begin(page, "honey_dark");
  Field field(game, "city_rooftops", "saki", "skill1", 0.6);
  const char* S = "stage_02";
  const Stand all[] = {{S, 0, {0, 322}, "attack", 4}, {S, 0, {0, 540}, "attack", 3, 0.4}, {S, 3, {886, 534}, "hit", 0, 0.46},
                       {S, 2, {650, 404}, "hit", 0, 0.3}, {S, 0, {640, 530}, "hit", 0, 0.5}, {S, 1, {736, 330}, "walk", 3}, {S, 1, {1180, 318}, "walk", 6},
                       {S, 2, {1168, 452}, "walk", 2}, {S, 0, {1230, 372}, "walk", 9}, {S, 0, {1226, 548}, "walk", 2}, {S, 2, {1084, 366}, "walk", 6}};
  for (const Stand& one : all) field.stand(one);
  meteors(field, {960, 462}, {{{820, 400}, 0.7, 96}, {{740, 290}, 0.46, 60}, {{660, 470}, 0.62, 34}, {{600, 560}, 0.5, -22}});
  field.above->add<Drawing>([](Canvas& canvas) {
    burn(canvas, {650, 362}, 1);
    burn(canvas, {634, 480}, 2);
    for (int i = 0; i < 60; i++) {  // embers: small, few near the middle, brighter than what they came from
      const double turn = maths::TURN * maths::sine_hash(i + 1), far = 80 + 210 * maths::sine_hash(i + 77);
      const Vec2 at = Vec2(960, 400) + Vec2::at_angle(turn, far) * Vec2(1.15, 0.72);
      const float size = float(1 + 2.4 * maths::sine_hash(i + 31));
      canvas.glow(at, size * 4, rgb(0xff9a3a, 0.7), rgb(0xff7a2e, 0));
      canvas.disc(at, size, rgb(0xfff0b0));
    }
  });
  field.above->add<Numbers>(std::vector<Number>{{{886, 296}, "24,860", Hit::TOTAL, 0.4}, {{1050, 432}, "6,215!", Hit::CRITICAL, 0.3}, {{650, 280}, "3,980", Hit::PLAIN, 0.4}, {{640, 408}, "4,020", Hit::PLAIN, 0.45}});
  Run run = jane();
  run.hero = "saki", run.title = "Saki", run.level = 24, run.xp = 0.3, run.hp = 0.56, run.max_hp = 9240;
  run.stats = {"8,940", "486", "512", "820", "2,964"}, run.bonus = {"+2,610", "+96", "+88", "+140", "+864"};
  run.ammo = 12, run.capacity = 16;
  run.skills = {{"assets/ui/skills/saki_meteors.png", "Little Meteors", true, 12.6, 13, true, 0},
                {"assets/ui/skills/saki_chain_lightning.png", "Chain Lightning", true, 0, 9, false, 0},
                {"assets/ui/skills/saki_spellheart.png", "Spellheart", false, 0, 0, false, 0}};
  run.money = {486, 64, 120}, run.upgrade_level = 7, run.upgrade_cost = 170;
  run.boss = true, run.wave = 4, run.stage = exact("2-3"), run.timer = exact("CLEAR");
  run.kills = 312, run.perk_ready = true, run.choose_card = run.wood_level = false;
  run.damage = "1.26m", run.dps = "4,870", run.physical = "214k", run.magical = "1.05m", run.physical_part = 0.17, run.sources_open = true;
  run.sources = {{"Little Meteors", "604k", "48%", 0.48, true}, {"Chain Lightning", "352k", "28%", 0.28, true}, {"Normal attack", "214k", "17%", 0.17, false}, {"Passive & other", "88k", "7%", 0.07, true}};
  run.cards = {{"choir_chime", "common"}, {"choir_horn", "uncommon"}, {"choir_organ", "rare"}, {"choir_baton", "ssr"}, {"hunter_chart", "rare"}};
  hud(game, dark(), run);
  aura_card(game, dark(), "Grimtail", 10, rgb(0xc9e265));
}
