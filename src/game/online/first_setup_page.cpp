#include "game/online/first_setup_page.h"
#include "base/package.h"
#include "base/text.h"
#include "engine/controls/scroll.h"
#include "engine/system/machine.h"
#include "game/fight/battle.h"
#include "game/hub/game.h"
#include "game/look/paper.h"
#include "game/look/signs.h"
#include "game/online/first_setup.h"
#include "game/online/name_field.h"
#include "game/online/server_words.h"
#include "game/online/sign_in.h"
#include "game/online/sign_in_look.h"
#include "game/run/journey.h"
#include "game/run/run_summary.h"
#include "game/settings/user_settings.h"
#include "game/start/links.h"

namespace first_setup_page {
namespace {

using namespace sign_in_look;

constexpr float WIDE = 940, EDGE = 32, HALF = 424, RIGHT = WIDE - EDGE - HALF;
constexpr float HEAD = 96, TERMS = 262, FIELDS = 118, FOOT = 112;

// ---- the country ----

DropDown& country_field(Game& game, Node& parent, const Value& account, Vec2 at, float wide) {
  game.label(parent, both("Country", "ประเทศ"), {at, Vec2(wide, 22)}, 15, Game::INK_MUTED);
  std::string chosen = account["country"].text();
  if (chosen.empty()) chosen = account["country_guess"].text();
  if (chosen.empty()) chosen = "TH";
  std::vector<DropDown::Entry> entries;
  int place = 0;
  for (const Value& country : first_setup::countries().items()) {
    const std::string code = country["code"].text();
    if (code == chosen) place = int(entries.size());
    entries.push_back({exact(first_setup::country_name(code) + "  (" + code + ")"), code});
  }
  DropDown& list = named("SetupCountry", parent.add<DropDown>(std::move(entries), place));
  list.place({at.x, at.y + 24, wide, 50});
  list.text_size = 18;
  list.ellipsis = true;
  list.asks_for_room = false;
  Label& hint = game.label(parent, both("From your IP; change it if wrong. Used for country rankings.",
      "เดาจาก IP ของคุณ ผิดก็เปลี่ยนได้ ใช้ทำอันดับรายประเทศ"), {at.x, at.y + 78, wide, 20}, 13, Game::INK_MUTED);
  hint.clipped = true;
  return list;
}

Text pick_another() { return both("Pick another name first.", "เปลี่ยนชื่อก่อน ชื่อนี้ใช้ไม่ได้"); }

// ---- the terms ----

Text terms_and_privacy() {
  std::string all;
  for (const Value& section : package::document("data/terms.json")[locale::thai() ? "th" : "en"].items()) {
    if (!all.empty()) all += "\n\n";
    all += section["title"].text();
    for (const Value& point : section["points"].items())
      if (!text::contains(point.text(), "%s") || !links::account_deletion().empty()) all += "\n• " + text::replace(point.text(), "%s", links::account_deletion());
  }
  return exact(all);
}

CheckBox& add_terms(Game& game, Panel& body, const Value& account, float y) {
  constexpr float HIGH = 206, BAR = 14;
  Panel& paper = named("SetupTerms", sheet(body, {EDGE, y, WIDE - 2 * EDGE, HIGH}, 14));
  Scroll& scroll = paper.add<Scroll>();
  scroll.place({20, 10, paper.size.x - 28, HIGH - 20});
  Label& words = game.label(scroll.content(), terms_and_privacy(), {0, 0, scroll.size.x - BAR - 12, 0}, 15, inked(rgb(0x4d5458)));
  words.wrap = true;
  words.size.y = words.minimum().y;
  scroll.content().size = words.size;

  const float row = y + HIGH + 8;
  CheckBox& accept = named("SetupAccept", tick_box(body, both("I have read and accept both", "ฉันอ่านและยอมรับทั้งสองข้อ"), false, {EDGE - 4, row, 330, 40}));
  struct Page { const char* name; Text caption; std::string address; float x, wide; };
  const Page pages[] = {
      {"SetupTermsLink", both("Full Terms of Service", "ข้อตกลงฉบับเต็ม"), account["terms_url"].text(links::terms()), WIDE - EDGE - 370, 190},
      {"SetupPrivacyLink", both("Privacy Policy", "นโยบายความเป็นส่วนตัว"), account["privacy_url"].text(links::privacy()), WIDE - EDGE - 180, 180},
  };
  for (const Page& page : pages)
    if (!page.address.empty()) named(page.name, link(game, body, page.caption, {page.x, row, page.wide, 40}, [address = page.address] { machine::open_url(address); }));
  return accept;
}

// ---- entering ----

// What stands on the page; each part only while it is owed.
struct Parts {
  Value account;
  CheckBox* accept = nullptr;
  NameField* name = nullptr;
  DropDown* country = nullptr;
  Label* note = nullptr;
  Button* enter = nullptr;
};

// What is done is not asked for again, but the terms: a name that was refused must not make them lost.
TaskOf<Value> send(Panel& /*body*/, Game& game, Parts parts) {
  Value reply = parts.account;
  if (parts.accept) {
    const std::string version = reply["terms_version"].text();
    reply = co_await first_setup::accept_terms(game, version);
  }
  if (parts.name && !reply.has("error") && reply["setup"].lists("name")) {
    const std::string name = parts.name->written();
    reply = co_await first_setup::choose_name(game, name);
  }
  if (parts.country && !reply.has("error") && reply["setup"].lists("country")) {
    const std::string code = parts.country->value().text();
    reply = co_await first_setup::choose_country(game, code);
    if (!reply.has("error")) game.settings->set_language(text::upper(code) == "TH" ? "th" : "en");
  }
  co_return reply;
}

Task enter(Panel& body, Game& game, Parts parts) {
  constexpr double LONGEST_CHECK = 5;
  Label& note = *parts.note;
  if (parts.accept && !parts.accept->on()) {
    tell(note, both("Tick to accept the terms first.", "ติ๊กยอมรับข้อตกลงก่อน จึงจะเข้าเกมได้"));
    co_return;
  }
  parts.enter->disabled = true;
  if (parts.name && parts.name->checking()) tell(note, both("Checking the name...", "กำลังเช็กชื่อ..."), Game::INK_MUTED);
  for (double waited = 0; parts.name && parts.name->checking() && waited < LONGEST_CHECK; waited += 0.1) co_await seconds(0.1);
  tell(note, Text());
  if (parts.name && !parts.name->usable()) {
    tell(note, pick_another());
    parts.enter->disabled = false;
    co_return;
  }
  Value reply = co_await send(body, game, parts);
  if (!reply.has("error")) {
    at_frame_end(game, [&game, reply] { open(game, reply); });
    co_return;
  }
  tell(note, server_words::why(reply));
  parts.enter->disabled = false;
}

// Terms can change in the middle of a run, which is still there and still has to be reported.
void go_on(Game& game) {
  game.close_modal();
  if (battle::on(game)) return;
  if (game.phase == Phase::SELECT) journey::show_base(game);
  else run_summary::open_when_settled(game);
}

}  // namespace

void open(Game& game, const Value& account) {
  const Value& owed = account["setup"];
  const bool terms = owed.lists("terms"), name = owed.lists("name"), country = owed.lists("country");
  if (!terms && !name && !country) return go_on(game);  // also where a newer server asks for what this game does not know
  if (name && account["display_name"].text().empty()) game.sign_in->take_name("");

  Panel& body = named(NAME, game.open_modal(exact("WELCOME"), HEAD + (terms ? TERMS : 0) + (name || country ? FIELDS : 0) + FOOT, WIDE));
  stand_alone(game, body);
  game.picture(body, signs::LOGO, {EDGE - 6, 12, 78, 74});
  const bool left_a_game = name && game.sign_in->left_a_game;
  game.heading(body, both("Welcome to Trelvo!", "ยินดีต้อนรับสู่ Trelvo!"), {EDGE + 84, left_a_game ? 12.0f : 24.0f, 600, 48}, 28).aligned(Across::LEFT);
  if (left_a_game) {
    game.label(body, both("A new account begins anew. What you have played without one is still on this device.", "ไอดีใหม่เริ่มต้นใหม่หมด ส่วนที่เล่นไว้โดยไม่มีไอดียังอยู่ในเครื่องนี้"),
               {EDGE + 84, 56, WIDE - 2 * EDGE - 84, 24}, 16, Game::INK_MUTED);
  }

  Parts parts{.account = account};
  float y = HEAD;
  if (terms) {
    parts.accept = &add_terms(game, body, account, y);
    y += TERMS;
  }
  if (name) {
    parts.name = &body.add<NameField>(game, account["display_name"].text(), HALF);
    parts.name->position = {EDGE, y};
  }
  if (country) parts.country = &country_field(game, body, account, {name ? RIGHT : EDGE, y}, HALF);
  if (name || country) y += FIELDS;
  parts.note = &note(game, body, "SetupError", {EDGE, y - 6, WIDE - 2 * EDGE, 26});
  parts.enter = &named("SetupEnter", game.button(body, both("Enter the game", "เข้าเกม"), {EDGE, y + 26, WIDE - 2 * EDGE, 58}, {}, 24));
  warm_glass::gold_button(*parts.enter);
  parts.enter->pressed.connect([&game, &body, parts] { enter(body, game, parts); });
  if (parts.accept) parts.accept->toggled.connect([note = parts.note](bool) { tell(*note, Text()); });
  if (!parts.name) return;
  parts.name->entered.connect([enter = parts.enter] { enter->press(); });
  parts.name->changed.connect([parts] { if (parts.name->usable() && *parts.note->text == pick_another()) tell(*parts.note, Text()); });
}

namespace {

Task save_country(Label& note, Game& game, std::string code, Action back) {
  Value reply = co_await first_setup::choose_country(game, code);
  if (reply.has("error")) tell(note, server_words::why(reply));
  else at_frame_end(game, back);
}

}  // namespace

void change_country(Game& game, const Value& account, Action back) {
  constexpr Vec2 SIZE{560, 300};
  Panel& body = named("ChangeCountry", game.open_modal(both("COUNTRY", "ประเทศ"), SIZE.y, SIZE.x));
  DropDown& list = country_field(game, body, account, {EDGE, 80}, SIZE.x - 2 * EDGE);
  Label& problem = note(game, body, "CountryError", {EDGE, 186, SIZE.x - 2 * EDGE, 26});
  Button& save = named("CountrySave", button(game, body, both("Save", "บันทึก"), {EDGE, 220, SIZE.x - 2 * EDGE, 54}, [&game, &list, &problem, back] {
    save_country(problem, game, list.value().text(), back);
  }, 21));
  warm_glass::gold_button(save);
}

}  // namespace first_setup_page
