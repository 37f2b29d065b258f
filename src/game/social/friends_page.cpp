/*
 * Fills the friends page from lists the server keeps: friends, requests in both directions and
 * blocked players, next to a search for others. open() clears what another account left in the
 * shared memory and builds a FriendsArea, which draws the remembered lists at once and then asks
 * for new ones with load(). A deed on a row goes through act(), which posts it and loads again, so
 * a changed relation shows when the server's lists say so. Searches and deeds share busy_ and run
 * one at a time; load() does not wait for it.
 */
#include "game/social/friends_page.h"
#include <algorithm>
#include <memory>
#include "base/module_state.h"
#include "base/text.h"
#include "engine/controls/field.h"
#include "game/goods/hero_face.h"
#include "game/goods/host.h"
#include "game/goods/staff_tag.h"
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/look/camp_corner.h"
#include "game/look/means.h"
#include "game/look/paper.h"
#include "game/look/renewal.h"
#include "game/look/seen_rows.h"
#include "game/look/thai_wrap.h"
#include "game/online/online_client.h"
#include "game/online/server_words.h"
#include "game/online/sure_post.h"
#include "game/rules/combat_power.h"
#include "game/social/chat.h"
#include "game/social/player_card.h"

namespace friends_page {
namespace {

constexpr const char* CREW = "assets/ui/imagegen_v0769/base/crew.png";
constexpr int64_t MOST_FRIENDS = 100, MOST_BLOCKED = 200;
constexpr int UID_LENGTH = 8;
constexpr float ON_PHONE = 46;                         // how high a button is there, for a fingertip
constexpr Color GOLD = rgb(0xa8720c);

// What was found last is there at once when the page opens again, for the same player.
struct Memory {
  std::string account, query;
  // lists stays none until a first answer has come, which the page shows as loading; found starts
  // as an empty list, so no findings are drawn before a search.
  Value lists, found = Value::list();
  bool by_uid = false;
};
ModuleState<Memory> memory;

// The height is known beforehand; fill runs later, on the control that the list hands over, so
// entries and texts are captured as copies.
struct Row { float height; std::function<void(Control&)> fill; };

// Both callbacks share one vector, which lives as long as either of them is kept; a plain
// reference to rows would end with this call.
void show_rows(SeenRows& list, std::vector<Row> rows) {
  auto all = std::make_shared<std::vector<Row>>(std::move(rows));
  list.show(int(all->size()), [all](int i) { return (*all)[size_t(i)].height; }, [all](Control& row, int i) { (*all)[size_t(i)].fill(row); });
}

// The first list that knows the player says it.
std::string relation_of(const std::string& uid) {
  struct Known { const char *list, *relation; };
  // The order decides when a player stands in two lists: a friend who is also blocked counts as a
  // friend.
  for (const Known& one : {Known{"friends", "friend"}, Known{"incoming", "incoming"}, Known{"outgoing", "outgoing"}, Known{"blocked", "blocked"}})
    for (const Value& entry : memory->lists[one.list].items()) if (entry["uid"].id() == uid) return one.relation;
  return "none";
}

class FriendsArea : public Control {
 public:
  explicit FriendsArea(Game& game) : game_(game) { name = "FriendsArea"; }

  // The pointers to labels, lists and the field are set here, so this must run before edit(),
  // search() or show_all() uses them. show_all() therefore comes after the parts and draws what
  // memory holds; load() follows at the frame's end.
  void build() {
    Panel& left = sheet(*this, {24, 80, 566, 562}, 18);
    title(left, both("Friend list", "รายชื่อเพื่อน"), 566);
    count_ = &game_.label(left, Text(), {426, 12, 120, 30}, 16, Game::INK_MUTED).aligned(Across::RIGHT);
    friends_ = &list("FriendsList", left, {14, 50, 540, 500});

    Panel& finder = sheet(*this, {604, 80, 552, 350}, 18);
    title(finder, both("Add friend", "เพิ่มเพื่อน"), 250);
    // The press captures the game and not this area, because open() builds the page anew with an
    // area of its own.
    tabs(game_, finder, {250, 8, 290, 38}, {{both("8-digit UID", "UID 8 หลัก")}, {both("Player name", "ชื่อผู้เล่น")}}, memory->by_uid ? 0 : 1, [&game = game_](int chosen) {
      memory->by_uid = chosen == 0;
      // "Jane" is dropped on the way to the UID tab, whose field takes digits; "48213906" stays.
      // The other way nothing is dropped, as digits may be part of a name.
      if (memory->by_uid && !text::is_whole(memory->query)) memory->query.clear();
      open(game);
    });
    const Text hint = memory->by_uid ? both("8-digit UID, e.g. 48213906", "UID 8 หลัก เช่น 48213906") : both("Type part of a name", "พิมพ์ชื่อหรือบางส่วนของชื่อ");
    field_ = &named("FriendsQuery", finder.add<TextField>(hint, memory->by_uid ? UID_LENGTH : chat::LONGEST_NAME));
    field_->place({14, 54, 394, 42});
    field_->text_size = 17;
    field_->numbers = memory->by_uid;
    warm_glass::bright_field(*field_, 14);
    field_->set_text(memory->query);
    field_->edited.connect(*this, [this](const std::string& words) { edit(words); });
    field_->submitted.connect(*this, [this](const std::string&) { search(); });
    Button& go = named("FriendsSearch", button(finder, both("Search", "ค้นหา"), {418, 54, 122, 42}, [](FriendsArea& page) { page.search(); }));
    warm_glass::gold_button(go);
    note_ = &named("FriendsNote", game_.label(finder, Text(), {18, 98, 516, 22}, 14, Game::INK_MUTED));
    note_->align_down = Down::MIDDLE;
    others_ = &list("FriendsOthers", finder, {14, 122, 526, 218});

    Panel& silent = sheet(*this, {604, 442, 552, 200}, 18);
    title(silent, both("Blocked", "บล็อก"), 400);
    blocked_count_ = &game_.label(silent, Text(), {412, 12, 120, 30}, 16, Game::INK_MUTED).aligned(Across::RIGHT);
    blocked_ = &list("FriendsBlocked", silent, {14, 50, 526, 140});
    show_all();
    at_frame_end(*this, [this] { load(); });
  }

 private:
  // ---- parts ----
  void title(Panel& panel, const Text& words, float wide) { game_.heading(panel, words, {18, 10, wide - 36, 34}, 20).align_down = Down::MIDDLE; }

  SeenRows& list(const char* called, Panel& panel, Rect at) {
    SeenRows& list = named(called, panel.add<SeenRows>());
    list.place(at);
    return list;
  }

  Button& button(Node& parent, const Text& caption, Rect at, std::function<void(FriendsArea&)> press, int size = 15) {
    // The press holds a handle, so it does nothing once the page is gone.
    return game_.button(parent, caption, at, [page = Handle(*this), press] { if (page) press(*page); }, size);
  }

  void note(const Text& words, bool error = false) {
    note_->text = words;
    note_->ink = error ? inked(warm_glass::BAD_INK) : Game::INK_MUTED;
  }

  void edit(const std::string& words) {
    std::string kept = words;
    if (memory->by_uid) std::erase_if(kept, [](char sign) { return sign < '0' || sign > '9'; });
    memory->query = kept;
    // When nothing was dropped, the field and its caret are left alone. Otherwise "4821-39" is
    // replaced by "482139" and the caret goes to the end; should that report another edit, it
    // stops here, as digits pass unchanged.
    if (kept == words) return;
    field_->set_text(kept);
    field_->set_caret(kept.size());
  }

  // ---- the server ----
  Task load() {
    if (!chat::online(game_)) co_return;
    Value answer = co_await game_.online_client->get("/chat/friends");
    const Value reply = OnlineClient::with("friends", Value::LIST, answer);
    const bool trouble = !trouble_.empty();
    trouble_ = reply.has("error") ? server_words::friendly(reply["error"].text()) : "";
    // The note is written when there is trouble, or when the load before had some, which an empty
    // text then wipes. Otherwise it stays as it is, so that "You are friends now" from act()
    // outlives the load that act() starts.
    if (trouble || !trouble_.empty()) note(exact(trouble_), true);
    // A failed load keeps the old lists but still draws again: with no lists yet, the reason takes
    // the place of "Loading...".
    if (trouble_.empty()) memory->lists = reply;
    renewal::when_free(*friends_, [this] { show_all(); });
  }

  Task search() {
    // A second press while an answer is awaited is dropped. The flag is set after the checks
    // below, so that their early returns leave the page usable.
    if (busy_ || !chat::online(game_)) co_return;
    const std::string query = text::trim(memory->query);
    const bool uid = memory->by_uid;
    if (uid && (query.size() != UID_LENGTH || !text::is_whole(query))) {
      note(both("Enter an 8-digit UID", "กรอก UID ให้ครบ 8 หลัก"), true);
      co_return;
    }
    if (query.empty()) {
      note("Type part of a name", true);
      co_return;
    }
    busy_ = true;
    note(both("Searching...", "กำลังค้นหา..."));
    // Both tabs ask by name, a UID as well; the tab matters just for the check above.
    const std::string path = "/chat/search?name=" + text::url_encoded(query);
    Value answer = co_await game_.online_client->get(path);
    const Value reply = OnlineClient::with("players", Value::LIST, answer);
    // The flag falls before the error is looked at, so a failed search can be tried again; the
    // earlier findings stay on the page.
    busy_ = false;
    if (reply.has("error")) {
      note(server_words::why(reply), true);
      co_return;
    }
    memory->found = reply["players"];
    if (memory->found.empty()) note("No player with that UID or name", true);
    else note(Text());
    show_all();
  }

  // The arguments are taken by value: the coroutine uses them after the answer has come, when the
  // caller's own may be gone.
  Task act(std::string path, std::string uid, Text done) {
    if (busy_ || uid.empty() || !chat::online(game_)) co_return;
    busy_ = true;
    // A deed that gets this far withdraws an open question, and the list is drawn again just when
    // there was one. For the removal itself this turns "Sure?" back into "Remove" while the server
    // works.
    if (!std::exchange(sure_, "").empty()) show_friends();  // that question is answered
    const Value whom = dict_of("uid", uid);
    Value reply = co_await sure_post(*game_.online_client, path, whom);
    busy_ = false;
    if (reply.has("error")) {
      note(server_words::why(reply), true);
      co_return;
    }
    if (path == "/chat/unblock") chat::hear_again(uid);
    // A request to someone who had asked before can make both friends on the spot; the note then
    // says so in place of "Friend request sent".
    const bool met = path == "/chat/friend/add" && reply["player"]["friend"].text() == "friend";  // they had asked as well
    note(met ? both("You are friends now", "เป็นเพื่อนกันแล้ว") : done);
    load();
  }

  void look_at(const Value& entry) {
    Node* card = player_card::open(game_, entry["uid"].id(), entry["name"].text());
    if (card) card->left.connect(*this, [this] { at_frame_end(*this, [this] { load(); }); });  // it may have changed the lists
  }

  // ---- rows ----
  Row words(const Text& words, float height = 60) {
    return {height, [this, words](Control& row) { game_.label(row, words, {12, 0, row.size.x - 24, row.size.y}, 15, Game::INK_MUTED).aligned(Across::CENTRE).wrap = true; }};
  }
  // The player's hero waits for company.
  Row alone() {
    return {430, [this](Control& row) {
      host(game_, row, {0, 70, row.size.x, 270}, game_.hero_id);
      Label& words = game_.label(row, both("No friends yet. Find players by UID or name on the right.",
          "ยังไม่มีเพื่อน ค้นหาผู้เล่นด้วย UID หรือชื่อได้ทางขวา"), {40, 354, row.size.x - 80, 64}, 18, Game::INK_MUTED).aligned(Across::CENTRE, Down::TOP);
      thai_wrap::balance(words);
    }};
  }
  Row head(const Text& words, size_t count, Color dot) {
    return {30, [this, words, count, dot](Control& row) {
      row.add<Drawing>([dot](Canvas& canvas) { canvas.disc({12, 15}, 5, dot); });
      game_.heading(row, exact(words.shown() + "  " + std::to_string(count)), {24, 0, row.size.x - 30, 30}, 15, Game::INK_MUTED).align_down = Down::MIDDLE;
    }};
  }

  // The whole row opens the card of the player; what else can be done lies on it.
  Button& ground(Control& row, const Value& entry, Color fill) {
    // It ends 6 short of the row, which makes the gap between rows: a friend's row of 70 has a
    // ground of 64.
    Button& ground = button(row, Text(), {0, 0, row.size.x, row.size.y - 6}, [entry](FriendsArea& page) { page.look_at(entry); });
    ground.name = "Player_" + entry["uid"].id();
    ground.cursor = Cursor::HAND;
    warm_glass::color_button(ground, paper::slip(fill, 14, WHITE.alpha(0.7), 1), 0.3, 0.03);
    return ground;
  }

  // Without done, the note is emptied when the deed succeeds. The path and uid are copied, since
  // the press comes after this call has ended.
  Button& deed(Node& row, const Text& caption, Rect at, const char* path, const Value& entry, const Text& done = Text()) {
    Button& made = button(row, caption, game_.pressable(at, ON_PHONE), [path = std::string(path), uid = entry["uid"].id(), done](FriendsArea& page) {
      at_frame_end(page, [&page, path, uid, done] { page.act(path, uid, done); });
    });
    // For "/chat/friend/add" and 48213906 the name becomes chat_friend_add_48213906: the first
    // slash is replaced as well and then cut off.
    made.name = text::replace(path, "/", "_").substr(1) + "_" + entry["uid"].id();
    return made;
  }

  Label& called(Node& row, const Value& entry, Rect at, int size) {
    Label& name = game_.heading(row, exact(entry["name"].text()), at, size);
    name.align_down = Down::MIDDLE;
    name.ellipsis = true;
    staff_tag::mark(game_, name, entry["tag"]);
    return name;
  }

  Row friend_row(const Value& entry) {
    return {70, [this, entry](Control& row) {
      const bool here = entry["online"].flag();
      Button& all = ground(row, entry, WHITE.alpha(0.5));
      const std::string portrait = entry["portrait"]["hero"].text();
      // A portrait that the game's content does not know gives way to the entry's own hero.
      Control& face = hero_face(game_, all, {38, 32}, 23, game_.content["heroes"].has(portrait) ? portrait : entry["hero"].text(), WHITE, entry["name"].text());
      mark_presence(face, here);
      if (!here) face.tint = WHITE.alpha(0.8);
      called(all, entry, {74, 6, 150, 28}, 18);
      game_.label(all, fill(exact("Lv.%d · %s"), entry["level"].whole(1), presence::words(here)), {74, 34, 150, 22}, 14,
          here ? inked(warm_glass::GOOD_INK) : Game::INK_MUTED).align_down = Down::MIDDLE;
      const bool strong = entry.has("cp");
      // Combat power, when the entry brings it, takes the place of the guild's name; below zero it
      // counts as 0.
      const Text beside = strong ? exact("CP " + combat_power::text(std::max<int64_t>(0, entry["cp"].whole()))) : exact(entry["guild"].text());
      Label& fact = game_.heading(all, beside, {226, 0, 108, 64}, 15, strong ? inked(GOLD) : Game::INK_MUTED).aligned(Across::RIGHT);
      fact.ellipsis = true;
      button(all, both("Profile", "ดูโปรไฟล์"), game_.pressable({344, 13, 84, 38}, ON_PHONE), [entry](FriendsArea& page) { page.look_at(entry); });
      const std::string uid = entry["uid"].id();
      // sure_ holds one uid, so asking about a second friend takes back the question about the
      // first. The first press stores it and draws the list again; this row then gets the button
      // that posts the removal.
      const bool sure = sure_ == uid;
      Button& leave = sure ? deed(all, both("Sure?", "แน่ใจ?"), {434, 13, 84, 38}, "/chat/friend/remove", entry)
                           : button(all, "Remove", game_.pressable({434, 13, 84, 38}, ON_PHONE), [uid](FriendsArea& page) {
                               page.sure_ = uid;
                               page.show_friends();
                             });
      leave.name = (sure ? "RemoveSure_" : "Remove_") + uid;  // another one: a double click only asks
      if (game_.is_small()) leave.icon = Picture();    // its words have the room
      if (sure) warm_glass::color_button(leave, warm_glass::surface(dyed(rgb(0xf0a8a0)), rgb(0xe48e86), 14), 0.12);
    }};
  }

  // rest gets the ground and not the row, so its buttons lie on top of it and are placed within 58
  // - 6 = 52 units of height.
  Row small_row(const Value& entry, Color fill, std::function<void(Button&)> rest) {
    return {58, [this, entry, fill, rest](Control& row) {
      Button& all = ground(row, entry, fill);
      hero_face(game_, all, {30, 26}, 18, entry["hero"].text(), WHITE, entry["name"].text());
      called(all, entry, {58, 3, 210, 26}, 16);
      const std::string uid = entry["uid"].id();
      game_.label(all, exact("UID " + (uid.empty() ? "-" : uid) + "    Lv." + std::to_string(entry["level"].whole(1))), {58, 28, 210, 20}, 13, Game::INK_MUTED);
      rest(all);
    }};
  }

  Row found_row(const Value& entry) {
    return small_row(entry, rgb(0xfff2cc), [this, entry](Button& row) {
      const Rect at{row.size.x - 150, 7, 140, 38};
      // The relation is looked up when the row is filled, from the lists of that moment, and picks
      // what it offers: accept, ask, or a word on how things stand.
      const std::string relation = relation_of(entry["uid"].id());
      if (relation == "incoming") return warm_glass::green_button(deed(row, both("Accept", "ยอมรับ"), at, "/chat/friend/accept", entry));
      if (relation == "none") {
        Button& ask = deed(row, both("Send request", "ส่งคำขอ"), at, "/chat/friend/add", entry, both("Friend request sent", "ส่งคำขอเป็นเพื่อนแล้ว"));
        ask.disabled = int64_t(memory->lists["friends"].size()) >= memory->lists["limit"].whole(MOST_FRIENDS);
        if (ask.disabled) ask.tip = "Your friend list is full";
        return;
      }
      Text words = both("Blocked", "บล็อกอยู่");
      if (relation == "friend") words = both("Friends", "เป็นเพื่อนกันแล้ว");
      if (relation == "outgoing") words = both("Request sent", "ส่งคำขอแล้ว");
      game_.heading(row, words, at, 15, relation == "friend" ? inked(warm_glass::GOOD_INK) : Game::INK_MUTED).aligned(Across::CENTRE);
    });
  }

  void show_friends() {
    const Value& lists = memory->lists;
    std::vector<Row> rows;
    if (lists.is_none()) rows.push_back(words(trouble_.empty() ? both("Loading...", "กำลังโหลด...") : exact(trouble_)));
    else if (lists["friends"].empty()) rows.push_back(alone());
    else for (bool here : {true, false}) {
      // The heading needs the count, so the entries go in first and it is inserted before them.
      // With 3 online and 2 away, place is 0 and then 4, as the first group has 3 rows and its
      // heading. A group without entries still gets its heading, with a count of 0.
      const size_t place = rows.size();
      for (const Value& entry : lists["friends"].items()) if (entry["online"].flag() == here) rows.push_back(friend_row(entry));
      const size_t count = rows.size() - place;
      rows.insert(rows.begin() + int(place), head(presence::words(here), count, here ? presence::HERE : presence::AWAY));
    }
    show_rows(*friends_, std::move(rows));
  }

  void show_all() {
    // A finished load or a successful search ends up here and withdraws an open question, so
    // "Sure?" does not outlive it.
    sure_.clear();
    const Value& lists = memory->lists;
    count_->text = fill(exact("%d / %d"), int64_t(lists["friends"].size()), lists["limit"].whole(MOST_FRIENDS));
    blocked_count_->text = fill(exact("%d / %d"), int64_t(lists["blocked"].size()), MOST_BLOCKED);
    show_friends();

    std::vector<Row> others, blocked;
    for (const Value& entry : memory->found.items()) if (entry.is_dict()) others.push_back(found_row(entry));
    if (!lists["incoming"].empty()) others.push_back(head(both("Friend requests", "คำขอเป็นเพื่อน"), lists["incoming"].size(), rgb(0xe97a7a)));
    else if (!lists.is_none()) others.push_back(words(both("No friend requests right now", "ยังไม่มีคำขอเป็นเพื่อน"), 36));
    for (const Value& entry : lists["incoming"].items()) others.push_back(small_row(entry, WHITE.alpha(0.5), [this, entry](Button& row) {
      warm_glass::green_button(deed(row, both("Accept", "ยอมรับ"), {row.size.x - 204, 7, 96, 38}, "/chat/friend/accept", entry, both("You are friends now", "เป็นเพื่อนกันแล้ว")));
      deed(row, both("Decline", "ปฏิเสธ"), {row.size.x - 102, 7, 92, 38}, "/chat/friend/decline", entry);
    }));
    if (!lists["outgoing"].empty()) others.push_back(head(both("Sent requests", "คำขอที่ส่งไป"), lists["outgoing"].size(), presence::AWAY));
    for (const Value& entry : lists["outgoing"].items()) others.push_back(small_row(entry, WHITE.alpha(0.5), [this, entry](Button& row) {
      // Taking back a request uses the same path as removing a friend, but without a second
      // question.
      as(Means::CANCEL, deed(row, "Cancel", {row.size.x - 122, 7, 112, 38}, "/chat/friend/remove", entry));
    }));
    show_rows(*others_, std::move(others));

    if (!lists.is_none() && lists["blocked"].empty()) blocked.push_back(words(both("No blocked players", "ไม่มีผู้เล่นที่ถูกบล็อก")));
    for (const Value& entry : lists["blocked"].items()) blocked.push_back(small_row(entry, WHITE.alpha(0.35), [this, entry](Button& row) {
      game_.label(row, both("Chat hidden", "ซ่อนแชท"), {row.size.x - 236, 0, 104, row.size.y}, 14, inked(rgb(0xa2556a))).aligned(Across::CENTRE);
      deed(row, both("Unblock", "ปลดบล็อก"), {row.size.x - 122, 7, 112, 38}, "/chat/unblock", entry);
    }));
    show_rows(*blocked_, std::move(blocked));
  }

  Game& game_;
  SeenRows *friends_ = nullptr, *others_ = nullptr, *blocked_ = nullptr;
  Label *count_ = nullptr, *blocked_count_ = nullptr, *note_ = nullptr;
  TextField* field_ = nullptr;
  std::string sure_, trouble_;                   // who is about to be removed; why nothing could be loaded
  bool busy_ = false;
};

}  // namespace

void open(Game& game) {
  game.menu_route("friends", [&game] { open(game); });
  Panel& page = named("FriendsPage", game.open_modal(capitals("Friends"), 666, 1180));
  game.sign(page, CREW);
  // Signed out, the page ends here, with no area and no request; the memory is left for the same
  // account to come back to.
  if (!chat::online(game)) {
    game.label(page, both("Sign in to use friends", "เข้าสู่ระบบเพื่อใช้งานเพื่อน"), {0, 190, 1180, 60}, 22, Game::INK_MUTED).aligned(Across::CENTRE);
    camp_corner(game, page, {190, 270, 800, 300}, "friends");
    as(Means::CLOSE, game.button(page, "Close", {440, 598, 300, 50}, [&game] { game.close_modal(); }));
    return;
  }
  // The token tells accounts apart. For another one the lists, the query and the findings go, so
  // that they are not shown to the wrong player; the chosen tab is carried over.
  if (memory->account != game.online_client->token) {
    const bool by_uid = memory->by_uid;
    *memory = Memory();
    memory->by_uid = by_uid;
    memory->account = game.online_client->token;
  }
  FriendsArea& area = page.add<FriendsArea>(game);
  area.place({Vec2(), page.size});
  area.build();
}

places::List places_here() {
  static const places::Place LIST[] = {{"friends", [](Game& game, const Value&) { open(game); }}};
  return LIST;
}

}  // namespace friends_page
