#include "game/events/mailbox.h"
#include <algorithm>
#include "base/clocks.h"
#include "base/maths.h"
#include "base/module_state.h"
#include "base/text.h"
#include "engine/controls/scroll.h"
#include "game/events/event_centre.h"
#include "game/events/letter.h"
#include "game/events/mail_receipt.h"
#include "game/events/mails.h"
#include "game/goods/gear_tile.h"
#include "game/goods/item_names.h"
#include "game/goods/reward_popup.h"
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/look/camp_corner.h"
#include "game/look/icon_visual.h"
#include "game/look/larger_print.h"
#include "game/look/means.h"
#include "game/look/menu_icons.h"
#include "game/look/own_keys.h"
#include "game/look/paper.h"
#include "game/look/renewal.h"
#include "game/look/seen_rows.h"
#include "game/look/thai_wrap.h"
#include "game/look/ui_fonts.h"
#include "game/look/ui_theme.h"
#include "game/online/online_client.h"
#include "game/online/transactions.h"
#include "game/rules/first_letters.h"
#include "game/rules/lies_unused.h"
#include "game/rules/mail_rules.h"
#include "game/rules/market_items.h"
#include "game/rules/player_profile.h"
#include "game/rules/refusals.h"
#include "game/trade/wallet.h"

namespace mailbox {
namespace {

using mails::Mail;

constexpr const char *ROOT = "MailRoot", *LIST = "MailList", *BODY = "MailBody";
constexpr const char* LETTER = "mail";               // the root's mark: which one is open
constexpr const char *ENVELOPE = "assets/ui/imagegen_v0769/base/mail.png", *PEOPLE = "assets/ui/imagegen_v0769/base/crew.png";
constexpr Color ROSE = rgb(0xe5383b), FROM_GAME = rgb(0xe2edf8), FROM_PLAYER = rgb(0xfbe8df), OLD = rgb(0xece9f3);
constexpr Color GOOD = rgb(0x24452c);
constexpr Rect ACTION{431, 476, 220, 54};        // of the open mail: claim it, answer it

constexpr int GENERAL = 1, OLD_BOX = 2, TABS = 3;
Text caption_of(int tab) { return tab == OLD_BOX ? Text("Old box") : tab == GENERAL ? Text("General") : Text("System"); }

struct Shown {
  std::string reader;                            // to whom
  int tab = 0;
  std::string mail;                              // which is open
  bool writes = false;                           // a letter lies in its place
  Text note;                                     // how the last thing went
  bool went_well = true;
};
ModuleState<Shown> shown;

void draw(Game& game, Control& root);

void draw_again(Game& game) {
  Control* root = game.find<Control>(ROOT);
  if (!root) return;
  const Control* led = root->tree().focus();
  Control* close = game.find<Control>("ModalClose");
  if (led && led->is_below(*root) && close) close->take_focus();  // until something leads there again
  draw(game, *root);
  larger_print::grow(*root);
}

// The player has done something else: what was said no longer matters.
void turn_to(Game& game, bool writes) {
  shown->writes = writes;
  shown->note = Text();
  draw_again(game);
}

bool in_tab(const Mail& mail, int tab) { return tab == OLD_BOX ? mail.old : !mail.old && mail.from_player == (tab == GENERAL); }

Text sender(const Mail& mail) {
  if (mail.from_player) return exact(mail.sender);
  if (!mail.sender.empty()) return english(mail.sender);
  return text::begins(mail.id, "market_") ? Text("Market") : exact("Trelvo!");
}
Text subject(const Mail& mail) { return mail.from_player ? exact(mail.subject) : english(mail.subject); }
Text body(const Mail& mail) {
  constexpr std::string_view CODE = "Code ";  // before the gift code for which it came
  if (mail.from_player) return exact(mail.body);
  return text::begins(mail.body, CODE) ? fill(both("Code %s", "โค้ด %s"), mail.body.substr(CODE.size())) : english(mail.body);
}

std::string day(const Mail& mail, bool with_time) {
  if (mail.created <= 0) return {};
  const clocks::Date date = clocks::date(mail.created + clocks::GAME_ZONE);
  if (!with_time) return format::fill("%02d/%02d", date.day, date.month);
  return format::fill("%02d/%02d/%d %02d:%02d", date.day, date.month, date.year, date.hour, date.minute);
}

// ---- what a mail brings ----

// Gold and Cash have places of their own; this is the rest.
struct Thing {
  std::string icon;
  Value what;                                    // as reward_tiles reads it
  Value gear = {};
};

std::vector<Thing> things(const Mail& mail) {
  std::vector<Thing> all;
  for (const auto& [id, amount] : mail.rewards.entries())
    if (id != "coins" && id != "diamonds" && amount.whole() > 0) all.push_back({item_names::icon(id), dict_of(id, amount)});
  for (const Value& item : mail.attachments.items()) {
    if (!item.is_dict()) continue;
    if (market_items::attachment_valid(item)) {
      all.push_back({market_items::icon(item), list_of(item), item["gear"]});
    } else {                                     // from a newer server: a parcel
      const std::string id = item["id"].text("item");
      all.push_back({item_names::icon(id), dict_of(id, std::max<int64_t>(item["quantity"].whole(1), 1))});
    }
  }
  return all;
}

std::vector<std::string> first_pictures(const Mail& mail) {
  constexpr size_t MOST = 3;
  std::vector<std::string> pictures;
  for (const char* id : {"tickets", "coins", "diamonds"}) if (mail.rewards[id].whole() > 0) pictures.push_back(item_names::icon(id));
  for (const Thing& thing : things(mail)) if (std::find(pictures.begin(), pictures.end(), thing.icon) == pictures.end()) pictures.push_back(thing.icon);
  pictures.resize(std::min(pictures.size(), MOST));
  return pictures;
}

// ---- the list ----

void add_tabs(Game& game, Panel& list, const std::vector<Mail>& all) {
  constexpr float WIDE = 116, BESIDE = 6;
  const float high = game.is_small() ? 46 : 40;
  const int size = game.print(16);
  well(list, {14, 12, 356, 46}, 14, 0.09);
  for (int i = 0; i < TABS; i++) {
    const Text caption = caption_of(i);
    const bool here = i == shown->tab;
    Button& tab = named("MailTab_" + text::replace(caption.words(), " ", ""), game.button(list, Text(), {18 + WIDE * float(i), 35 - high / 2, WIDE, high}, [&game, i] {
      shown->tab = i;
      shown->mail.clear();
      turn_to(game, false);
    }));
    if (here) warm_glass::select_button(tab, 12);
    else warm_glass::color_button(tab, BoxStyle::flat(CLEAR, 12));

    const int64_t count = std::count_if(all.begin(), all.end(), [i](const Mail& mail) { return in_tab(mail, i) && (i == OLD_BOX || mail.waits()); });
    const float badge = count == 0 ? 0 : count < 10 ? 22 : 30, room = WIDE - 8 - (badge > 0 ? badge + BESIDE : 0);
    const float width = std::min(room, text_width(caption, ui_fonts::bold(), size) + 2), left = (WIDE - width - (badge > 0 ? badge + BESIDE : 0)) / 2;
    Label& words = game.heading(tab, caption, {left, 0, width, high}, size, here ? Game::INK : Game::INK_MUTED).aligned(Across::LEFT);
    thai_wrap::fit(words, size, 11, 1);
    const Color fill = i == OLD_BOX ? rgb(0x697277, 0.55) : ROSE;
    if (count) pill(game, tab, {left + width + BESIDE, high / 2 - 10, badge, 21}, count > 99 ? exact("99+") : exact(count), fill, WHITE, game.print(13));
  }
}

void choose(Game& game, const Mail& mail) {
  if (!mail.read && !shown->writes) mails::mark_read(game, mail);
  shown->mail = mail.id;
  turn_to(game, false);
}

void add_row(Game& game, Control& place, const Mail& mail) {
  constexpr float GIFT = 20, STEP = 22, WORDS = 66;
  const bool open = mail.id == shown->mail && !shown->writes;
  Button& row = named("MailRow_" + mail.id, game.button(place, Text(), {6, 4, place.size.x - 12, 64}, [&game, mail] { choose(game, mail); }));
  row.marks.set(reward_popup::ONLY_CHOOSES, true);
  if (open) warm_glass::select_button(row, 15);
  slip(row, {9, 9, 46, 46}, mail.old ? OLD : mail.from_player ? FROM_PLAYER : FROM_GAME, 13, WHITE, 1);
  icon_visual::shadow(game.picture(row, mail.from_player ? PEOPLE : ENVELOPE, {15, 15, 34, 34}));
  if (!mail.read) named("UnreadDot", slip(row, {46, 5, 13, 13}, ROSE, 6.5f, WHITE, 2));

  const std::vector<std::string> pictures = first_pictures(mail);
  float x = row.size.x - 12 - STEP * float(pictures.size());
  const float room = x - WORDS - 4;
  Label& title = game.label(row, subject(mail), {WORDS, 9, room, 24}, 17, mail.read && !open ? Game::INK_MUTED : Game::INK).aligned(Across::LEFT);
  if (!mail.read) title.set_font(ui_fonts::bold());
  title.ellipsis = title.clipped = true;
  const std::string date = day(mail, false);
  Label& from = game.label(row, exact(sender(mail).shown() + (date.empty() ? "" : "  ·  " + date)), {WORDS, 34, room, 20}, 14, Game::INK_MUTED).aligned(Across::LEFT);
  from.ellipsis = from.clipped = true;
  for (const std::string& picture : pictures) {
    PictureArea& gift = game.picture(row, picture, {x, 22, GIFT, GIFT});
    gift.tint = WHITE.alpha(mail.claimed ? 0.45 : 1);
    x += STEP;
  }
}

void add_list(Game& game, Panel& list, std::vector<Mail> here, Vec2 seen) {
  constexpr float ROW = 72;
  if (here.empty()) {
    const Text none = shown->writes ? Text("No mail yet") : Text();  // else the other half of the page says so
    const Text words = shown->tab == OLD_BOX ? Text("Read and claimed mail is kept here.") : none;
    game.label(list, words, {30, 180, 324, 80}, 17, Game::INK_MUTED).aligned(Across::CENTRE).wrap = true;
    return;
  }
  SeenRows& rows = named(LIST, list.add<SeenRows>());
  rows.place({10, 64, 364, 414});
  const int count = int(here.size());
  rows.show(count, [](int) { return ROW; }, [&game, here = std::move(here)](Control& row, int which) { add_row(game, row, here[size_t(which)]); });
  rows.set_offset(seen);
}

void add_write(Game& game, Panel& list, float wide) {
  Button& write = named("MailWrite", game.button(list, "Write mail", {16, 484, wide, 50}, [&game] { turn_to(game, true); }, 20));
  BoxStyle honey = warm_glass::surface(dyed(ui_theme::PRIMARY.lighter(shown->writes ? 0.1 : 0.35)), WHITE, 16);
  honey.sheen = warm_glass::DARK ? 0.08f : 0.4f;
  honey.margin = write.style(Look::NORMAL).margin;
  warm_glass::cast_shadow(honey, warm_glass::Height::BUTTON);
  warm_glass::color_button(write, honey);
  write.icon = pictures::load(ENVELOPE);
  write.icon_width = 28;
  write.icon_shadow = icon_visual::SHADOW;
}

// ---- the open mail ----

void add_person(Game& game, Panel& reader, float x, Text role, const mails::Person& who, bool player) {
  Panel& panel = well(reader, {x, 60, 307, 44}, 13, 0.05);
  game.label(panel, std::move(role), {12, 0, 44, 44}, 14, Game::INK_MUTED).aligned(Across::LEFT);
  slip(panel, {56, 7, 30, 30}, player ? FROM_PLAYER : FROM_GAME, 9, WHITE, 1);
  game.picture(panel, player ? PEOPLE : ENVELOPE, {60, 11, 22, 22});
  letter::signature(game, panel, {96, 11, 203, 26}, who);
}

void add_head(Game& game, Panel& reader, const Mail& mail) {
  constexpr float LEFT = 24, ROOM = 410;
  constexpr int SMALLEST = 18;
  Label& title = named("MailSubject", game.heading(reader, subject(mail), {LEFT, 14, ROOM, 36}, 26));
  title.text_size = std::max<int>(title.text_size, SMALLEST);
  title.aligned(Across::LEFT);
  title.ellipsis = title.clipped = true;
  const Text kind = mail.from_player ? Text("General") : Text("System");
  const float width = std::min(ROOM, text_width(title.text, title.font(), title.text_size));
  pill(game, reader, {LEFT + width + 12, 19, text_width(kind, ui_fonts::bold(), 15) + 26, 28}, kind, mail.from_player ? FROM_PLAYER : FROM_GAME,
       mail.from_player ? rgb(0xb0684c) : rgb(0x4d77a3), 15);
  game.label(reader, exact(day(mail, true)), {501, 18, 150, 28}, game.print(14), Game::INK_MUTED).aligned(Across::RIGHT);

  const mails::Person me = mails::me(game);
  add_person(game, reader, 23, "From", {sender(mail).shown(), mail.sender_uid}, mail.from_player);
  add_person(game, reader, 344, "To", {mail.to.empty() ? me.name : mail.to, mail.to_uid.empty() ? me.uid : mail.to_uid}, true);
}

// Ruled like writing paper; the rules go with the words when a long letter is scrolled.
void add_words(Game& game, Panel& paper, const Mail& mail) {
  constexpr int SIZE = 17;
  constexpr float GAP = 5, BAR = 12;
  const float pitch = ui_fonts::regular().line_height(SIZE) + GAP;
  Scroll& scroll = named(BODY, paper.add<Scroll>());
  scroll.place({16, 10, paper.size.x - 22, paper.size.y - 18});
  const float wide = scroll.size.x - BAR - 4;
  Label& words = game.label(scroll.content(), body(mail), {4, 2, wide - 8, 0}, SIZE);
  words.set_font(ui_fonts::regular());
  words.wrap = true;
  words.line_gap = GAP;
  words.size.y = words.minimum().y;
  const float high = std::max(words.size.y + 4, scroll.size.y);
  scroll.content().size = {wide, high};
  scroll.content().add<Drawing>([pitch, wide, high](Canvas& canvas) {
    const Color ink = warm_glass::DARK ? WHITE.alpha(0.08) : rgb(0xe9d8b0, 0.6);
    for (float y = pitch; y < high; y += pitch) canvas.line({0, y}, {wide, y}, 1, ink);
  }).put_at(0);
}

void add_money(Game& game, Panel& reader, float y, const char* id, int64_t amount, Color fill, bool taken) {
  Panel& panel = slip(reader, {440, y, 208, 33}, fill, 11, WHITE, 1);
  panel.tint = WHITE.alpha(taken ? 0.6 : 1);
  icon_visual::shadow(game.picture(panel, item_names::icon(id), {7, 3, 27, 27}));
  game.label(panel, item_names::name(id), {42, 0, 70, 33}, 16).aligned(Across::LEFT);
  Label& number = game.heading(panel, exact(format::grouped(amount)), {90, 0, 106, 33}, 19).aligned(Across::RIGHT);
  thai_wrap::fit(number, 19, 10, 1);
}

void add_things(Game& game, Panel& reader, const Mail& mail) {
  constexpr float LEFT = 24, TOP = 344, SIDE = 72, STEP = 82;
  constexpr size_t CELLS = 5;
  Label& caption = game.heading(reader, "Attached items", {LEFT, 314, 200, 20}, 15, inked(warm_glass::BROWN)).aligned(Across::LEFT);
  const float from = LEFT + text_width(caption.text, caption.font(), caption.text_size) + 20;
  reader.add<Drawing>([from](Canvas& canvas) { canvas.line({from, 325}, {650, 325}, 1.5, rgb(0xe3d3b2, warm_glass::DARK ? 0.3 : 1)); });

  const std::vector<Thing> all = things(mail);
  for (size_t i = 0; i < CELLS; i++) {
    const Rect at{LEFT - 1 + STEP * float(i), TOP, SIDE, SIDE};
    const bool rest = i + 1 == CELLS && all.size() > CELLS;
    if (i >= all.size() || rest) {
      Panel& empty = well(reader, at, 14, 0.06);
      if (rest) game.heading(empty, fill(exact("+%d"), int64_t(all.size() - i)), {0, 0, SIDE, SIDE}, 22, Game::INK_MUTED).aligned(Across::CENTRE);
      continue;
    }
    Control& cell = reader.add<Control>();
    cell.place(at);
    cell.tint = WHITE.alpha(mail.claimed ? 0.55 : 1);
    if (all[i].gear.is_dict()) gear_tile(game, cell, all[i].gear, {0, 0, SIDE, SIDE});
    else reward_tiles(game, cell, {0, 0, SIDE, SIDE}, all[i].what);
  }

  float y = TOP;
  for (const auto& [id, fill] : {std::pair("coins", rgb(0xffeebb)), std::pair("diamonds", rgb(0xd8f0d8))}) {
    const int64_t amount = mail.rewards[id].whole();
    if (amount <= 0) continue;
    add_money(game, reader, y, id, amount, fill, mail.claimed);
    y += 39;
  }
}

bool is_from_camp(const Mail& mail) { return !first_letters::leads_to(mail.id).empty(); }

// What a letter of the camp speaks of is one press away, as long as it is still true. Whoever has gone there is done with the letter.
bool add_way(Game& game, Panel& reader, const Mail& mail) {
  const std::string_view place = first_letters::leads_to(mail.id);
  if (place.empty()) return false;
  for (const lies_unused::Find& find : lies_unused::all(*game.profile, game.content, game.data)) {
    if (find.place != place) continue;
    Button& way = named("MailWay", game.button(reader, find.words, {24, 334, 627, 62}, [&game, find, id = mail.id] {
      if (!game.profile->online) mail_rules::claim(*game.profile, id);
      places::open(game, find.place, find.with);
    }, 18));
    warm_glass::color_button(way, paper::glowing(16, 10));
    way.icon = pictures::load(menu_icons::path(find.caption));
    way.icon_width = 34;
    way.icon_gap = 12;
  }
  return true;
}

// ---- what can be done with it ----

void show(Game& game);

// What came in: the record says it of currencies and the item inventory, the mails themselves of the rest.
std::vector<RewardEntry> gains(const std::vector<Mail>& taken, const Value& before, const Value& after) {
  std::vector<RewardEntry> all = reward_receipt::delta(before, after);
  const Value materials = market_items::materials();
  for (const Mail& mail : taken) {
    for (const Value& item : mail.attachments.items()) {
      const std::string bucket = materials[item["id"].text()]["bucket"].text();
      if (market_items::kind(item) == "material" && bucket != "materials") continue;
      const RewardEntry entry{.name = market_items::title(item), .path = market_items::icon(item), .amount = item["quantity"].whole(1), .gear = item["gear"]};
      auto same = std::find_if(all.begin(), all.end(), [&entry](const RewardEntry& one) { return !entry.gear.is_dict() && one.name == entry.name && one.path == entry.path; });
      if (same == all.end()) all.push_back(entry);
      else same->amount += entry.amount;
    }
  }
  return all;
}

Text why_refused(const PlayerProfile& profile, const Mail& mail) {
  if (!profile.error.empty()) return english(profile.error);
  const Value record = profile.state["mail"];
  for (const Value& one : record.items()) if (one["id"].id() == mail.id && !one["claimed"].flag()) return english(refusals::NO_ROOM);
  return both("This mail was claimed already, or its time is over.", "จดหมายนี้รับไปแล้วหรือหมดเวลาแล้ว");
}

// Signed in, each run asks for one mail more. What they brought is shown when the server has given all of it; where there is no room
// for one, the others come all the same.
void claim(Game& game, const std::vector<Mail>& mails) {
  PlayerProfile& profile = *game.profile;
  const Value before = profile.state;
  std::vector<Mail> taken;
  Text problem;
  for (const Mail& mail : mails) {
    profile.error.clear();
    if (mail_rules::claim(profile, mail.id)) taken.push_back(mail);
    else if (profile.online && profile.online->busy()) return;
    else problem = why_refused(profile, mail);
  }
  shown->went_well = problem.empty();
  shown->note = problem;
  const Value after = profile.state;
  const Scroll* list = game.find<Scroll>(LIST);
  const Vec2 seen = list ? list->offset() : Vec2();
  show(game);
  if (Scroll* now = game.find<Scroll>(LIST)) now->set_offset(seen);
  if (!taken.empty()) reward_popup::show(game, gains(taken, before, after));
}

bool brings_something(const Mail& mail) {
  return mail.claimable && !mail.claimed && !mail.from_player && (!mail.rewards.empty() || !mail.attachments.empty());
}

void add_foot(Game& game, Panel& list, const std::vector<Mail>& here) {
  constexpr float ALL = 352, HALF = 172;
  std::vector<Mail> waiting;
  std::copy_if(here.begin(), here.end(), std::back_inserter(waiting), brings_something);
  const bool several = waiting.size() > 1;
  add_write(game, list, several ? HALF : ALL);
  if (!several) return;
  Button& all = named("MailClaimAll", as(Means::CLAIM, game.button(list, "Claim All", {16 + ALL - HALF, 484, HALF, 50}, [&game, waiting] { claim(game, waiting); }, 20)));
  all.disabled = game.profile->loadout_locked;
}

void add_action(Game& game, Panel& reader, const Mail& mail) {
  if (mail.from_player) {
    if (mail.sender_uid.empty()) return;
    Button& reply = named("MailReply", game.button(reader, "Reply", ACTION, [&game, mail] {
      letter::answer(game, mail);
      turn_to(game, true);
    }, 22));
    warm_glass::gold_button(reply);
    return;
  }
  if (!mail.market.empty() && mail.market["kind"].text("sold") == "sold") {
    named("MailCashWallet", game.button(reader, both("View my Cash", "ดูแคชของฉัน"), ACTION, [&game] { wallet::open(game); }, 18));
    return;
  }
  if (!mail.claimed && !mail.claimable) return;
  const bool brings_words = is_from_camp(mail);
  if (brings_words && mail.claimed) return;
  const Text caption = brings_words ? both("Got it", "เข้าใจแล้ว") : mail.claimed ? Text("Claimed") : Text("Claim");
  Button& take = named("MailClaim_" + mail.id, game.button(reader, caption, ACTION, [&game, mail] { claim(game, {mail}); }, 24));
  if (!brings_words) as(mail.claimed ? Means::CLAIMED : Means::CLAIM, take);
  take.icon_width = 32;
  take.disabled = mail.claimed || game.profile->loadout_locked;
  if (!take.disabled) leads_by_key(take);
}

Text state_of(const Game& game, const Mail& mail) {
  if (mail.expires > 0) {
    const double server = mails::online(game) ? game.online_client->server_now() : 0, now = server > 0 ? server : clocks::unix_time();
    const int64_t days = maths::ceil(std::max(0.0, double(mail.expires) - now) / double(clocks::DAY));
    return fill("Deleted in %d days", days);
  }
  if (mail.from_player || is_from_camp(mail)) return {};
  if (mail.claimed) return "Claimed";
  return mail.claimable ? Text("Read the mail, then claim it.") : Text("Nothing to claim");
}

void add_status(Game& game, Panel& reader, const Text& otherwise) {
  const bool says = !shown->note.empty();
  Label& status = named("MailStatus", game.label(reader, says ? shown->note : otherwise, {24, 476, 390, 54}, 15, !says ? Game::INK_MUTED : inked(shown->went_well ? GOOD : warm_glass::BAD_INK)));
  status.wrap = true;
  status.align_down = Down::MIDDLE;
}

void add_mail(Game& game, Panel& reader, const Mail& mail) {
  add_head(game, reader, mail);
  Panel& paper = slip(reader, {23, 118, 628, mail.from_player ? 340.0f : 176.0f}, rgb(0xfffbf0), 16, rgb(0xf0e2c2), 1);
  if (!mail.from_player && !mail.market.empty()) mail_receipt::show(game, paper, mail.market);
  else add_words(game, paper, mail);
  if (!mail.from_player && !add_way(game, reader, mail)) add_things(game, reader, mail);
  add_action(game, reader, mail);
  add_status(game, reader, state_of(game, mail));
}

// ---- the page ----

void draw(Game& game, Control& root) {
  const Scroll* before = root.find<Scroll>(LIST);
  const Vec2 seen = before && !shown->mail.empty() ? before->offset() : Vec2();
  const Scroll* letter = root.find<Scroll>(BODY);
  const Vec2 read = letter && root.marks[LETTER].text() == shown->mail ? letter->offset() : Vec2();
  root.remove_children();

  const std::vector<Mail> all = mails::all(game);
  std::vector<Mail> here;
  std::copy_if(all.begin(), all.end(), std::back_inserter(here), [](const Mail& mail) { return in_tab(mail, shown->tab); });
  auto chosen = std::find_if(here.begin(), here.end(), [](const Mail& mail) { return mail.id == shown->mail; });
  if (chosen == here.end()) chosen = here.begin();
  const Mail open = here.empty() ? Mail() : *chosen;
  if (!here.empty()) shown->mail = open.id;

  Panel& list = game.panel(root, {20, 84, 384, 548}, Game::GLASS_CLEAR);
  add_tabs(game, list, all);
  add_list(game, list, here, seen);
  add_foot(game, list, here);

  Panel& reader = sheet(root, {418, 84, 674, 548}, 20);  // nothing on the page is whiter
  if (shown->writes) {
    letter::show(game, reader, [&game](bool sent) {
      shown->went_well = true;
      turn_to(game, false);
      if (!sent) return;
      shown->note = "Mail sent.";
      draw_again(game);
    });
  } else if (here.empty()) {
    camp_corner(game, reader, {24, 110, 626, 310}, "mailbox", "No mail yet");
    add_status(game, reader, Text());
  } else {
    add_mail(game, reader, open);
    root.marks.set(LETTER, open.id);
    if (Scroll* same = root.find<Scroll>(BODY)) same->set_offset(read);
  }
}

void show(Game& game) {
  Panel& body = event_centre::frame(game, "mail");
  Control& root = named(ROOT, body.add<Control>());
  root.place({Vec2(), body.size});
  mails::begin_visit(game);
  if (const std::string reader = mails::reader(game); shown->reader != reader) *shown = {.reader = reader};  // who comes anew begins anew
  draw(game, root);
  if (!mails::online(game)) return;
  at_frame_end(root, [&root, &game] {            // the press that opened the page may run again; this is asked once
    mails::load(root, game, [&root, &game] { renewal::when_free(root, [&game] { if (!shown->writes) draw_again(game); }); });
  });
}

}  // namespace

// Signed in, a press comes back here with the server's mails. The way back through the pages is none.
void open(Game& game) {
  const bool pressed = mails::online(game) && game.online_client->transactions().in_run();
  if (pressed && !mail_rules::sync(*game.profile)) return;
  show(game);
}

places::List places_here() {
  static const places::Place LIST[] = {{"mail", [](Game& game, const Value&) { open(game); }, [](const Game& game) { return mail_rules::pending(*game.profile); }}};
  return LIST;
}

}  // namespace mailbox
