/*
 * Shows another player's profile as a card above the page, with buttons for friendship, blocking
 * and whispering. open puts one PlayerCard on the root; enter builds the veil and the empty card,
 * and load asks the server and keeps the reply in player_. draw_player builds everything from
 * player_, and act posts a button's path, merges the answer into player_ and draws again. Each
 * drawing starts with begin, which empties the card, so pointers to its parts hold only until the
 * next one.
 */
#include "game/social/player_card.h"
#include <algorithm>
#include "base/text.h"
#include "engine/canvas/surface.h"
#include "game/goods/hero_face.h"
#include "game/goods/staff_tag.h"
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/look/mirrored_sides.h"
#include "game/look/motion.h"
#include "game/look/canvas_layer.h"
#include "game/look/dusk.h"
#include "game/look/light.h"
#include "game/look/means.h"
#include "game/look/paper.h"
#include "game/look/ui_fonts.h"
#include "game/online/first_setup.h"
#include "game/online/online_client.h"
#include "game/online/server_words.h"
#include "game/online/sure_post.h"
#include "game/rules/combat_power.h"
#include "game/social/chat.h"
#include "game/social/chat_panel.h"

namespace player_card {
namespace {

constexpr int LAYER = 105;                       // above pages, below news
constexpr Vec2 SIZE{640, 434};
constexpr float BESIDE_CHAT = 24;
// Reaches past the canvas by WIDE on both sides, so the veil covers the mirrored sides and takes
// presses there too.
constexpr Rect VEIL{-MirroredSides::WIDE, 0, Game::CANVAS.x + 2 * MirroredSides::WIDE, Game::CANVAS.y};
constexpr Color GOLD = rgb(0xa8720c);

struct Deed { Text caption; const char* path; enum Kind { QUIET, GOOD, BAD } kind = QUIET; };  // without a path: a whisper

// The order here is the order of the buttons from left to right. A block is asked first, since it
// leaves nothing but Unblock whatever the relation is. Cancelling a request and ending a
// friendship use the same path.
std::vector<Deed> deeds_for(const Value& player) {
  const std::string& relation = player["friend"].text();
  const Deed whisper{both("Whisper", "กระซิบ"), ""}, block{both("Block", "บล็อก"), "/chat/block", Deed::BAD};
  if (player["blocked"].flag()) return {{both("Unblock", "เลิกบล็อก"), "/chat/unblock"}};
  if (relation == "friend") return {{both("Remove friend", "ลบเพื่อน"), "/chat/friend/remove"}, whisper, block};
  if (relation == "outgoing") return {{both("Cancel request", "ยกเลิกคำขอ"), "/chat/friend/remove"}, whisper, block};
  if (relation == "incoming") return {{both("Accept", "ยอมรับ"), "/chat/friend/accept", Deed::GOOD}, {both("Decline", "ปฏิเสธ"), "/chat/friend/decline"}, block};
  return {{both("Add friend", "เพิ่มเพื่อน"), "/chat/friend/add", Deed::GOOD}, whisper, block};
}

// Follows the same relations as deeds_for, with "self" before the block. An unknown relation gets
// no words, as it gets the Add friend button there.
Text standing(const Value& player) {
  const std::string& relation = player["friend"].text();
  if (relation == "self") return both("This is you", "นี่คือคุณ");
  if (player["blocked"].flag()) return both("You blocked this player. Their chat lines are hidden.", "คุณบล็อกผู้เล่นนี้ไว้ จะไม่เห็นข้อความแชทของเขา");
  if (relation == "friend") return both("Friends", "เป็นเพื่อนกันแล้ว");
  if (relation == "outgoing") return both("Friend request sent", "ส่งคำขอเป็นเพื่อนแล้ว");
  if (relation == "incoming") return both("This player wants to be your friend", "ผู้เล่นนี้ขอเป็นเพื่อนกับคุณ");
  return {};
}

// What lies behind steps back; the chat, where the name was pressed, stays in the light.
Material veil(Rect lit) {
  // far is 0 up to 3 units outside the lit rectangle and reaches 1 at 34, where the copied screen
  // is fully tinted. Where it is 0 the alpha is 0 as well, so the veil draws nothing over the
  // chat. lit_at is counted from the veil's corner, not the canvas's, because uv * rect_size is
  // too. Without a lit rectangle it lies at -9000, too far off to spare any of the page.
  return Material::of("card_veil", "vec2 rect_size = vec2(1280.0, 720.0); vec2 lit_at = vec2(-9000.0); vec2 lit_size = vec2(1.0)", R"(
    vec2 q = abs(uv * rect_size - lit_at - lit_size * 0.5) - lit_size * 0.5;
    float far = smoothstep(3.0, 34.0, length(max(q, 0.0)));
    return vec4(screen(vec2(0.0)).rgb * mix(vec3(1.0), vec3(0.52, 0.66, 0.66), far), far > 0.0 ? color.a : 0.0);)")
    .set("rect_size", VEIL.size()).set("lit_at", lit.empty() ? Vec2(-9000, -9000) : lit.place() - VEIL.place()).set("lit_size", lit.size());
}

class PlayerCard : public CanvasLayer {
 public:
  PlayerCard(Game& game, std::string uid, std::string player) : CanvasLayer(LAYER), game_(game), uid_(std::move(uid)), asked_(std::move(player)) { name = NAME; }

 protected:
  void enter() override {
    CanvasLayer::enter();
    canvas().theme = game_->theme;
    const bool beside_chat = game_->base_menu && !game_->modal && !game_->is_small();  // a phone has no room there
    Control* chat = beside_chat ? game_->base_menu->find<Control>(chat_panel::NAME) : nullptr;
    // Empty when the chat is missing or folded, and that decides two things below: the whole page
    // darkens, and the card stands in the middle instead of beside the chat.
    const Rect lit = chat && chat::room().expanded ? Rect(canvas().to_own(chat->on_screen().place()), chat->size * chat->scale) : Rect();
    canvas().add<ScreenCopy>().blur = 1.2f;
    ColorArea& behind = canvas().add<ColorArea>(WHITE);
    behind.place(VEIL);
    behind.material = veil(lit);
    // The veil takes all input meant for the page behind, and a left press on it closes the card.
    behind.pointer = Pointer::STOP;
    behind.on_input([this](const InputEvent& event) {
      if (event.kind == InputEvent::PRESS && event.button == PointerButton::LEFT) motion::go(*this);
      return true;
    });
    warm_glass::look_through(canvas(), warm_glass::Behind::PAGE);
    BoxStyle style = BoxStyle::flat(dyed(rgb(0xfffaf0)), 24);
    style.border = warm_glass::BORDER;
    style.border_width = 2;
    warm_glass::cast_shadow(style, warm_glass::Height::PAGE);
    card_ = &named("PlayerCardPage", canvas().add<Panel>(style));
    card_->place({Vec2(lit.empty() ? (Game::CANVAS.x - SIZE.x) / 2 : lit.right() + BESIDE_CHAT, (Game::CANVAS.y - SIZE.y) / 2), SIZE});
    // Without this a press on the card's own ground could reach the veil and close it.
    card_->pointer = Pointer::STOP;
    tree().watch_input(*this, [this](const InputEvent& event) {
      if (event.kind != InputEvent::KEY_DOWN || event.key != Key::ESCAPE) return false;
      motion::go(*this);
      return true;
    });
    say(both("Loading...", "กำลังโหลด..."));
    at_frame_end(*this, [this] {                 // by then the card is in its window, and the press that opened it may have run again
      enlarge_on_phone(*card_, Game::CANVAS);
      motion::come(canvas(), *card_);
      load();
    });
  }

  // The card hangs on the root and not on the game, so it has to leave by itself once the game is
  // gone; game_ is a Handle so that this can be seen.
  void update(double) override { if (!game_) remove(); }

 private:
  Task load() {
    if (!chat::online(*game_)) {
      say(both("Sign in to see player profiles.", "เข้าสู่ระบบเพื่อดูโปรไฟล์ผู้เล่น"));
      co_return;
    }
    // The uid goes first, as the name is asked for only without one. Both are encoded, since a
    // name may hold characters such as & that would break the query.
    const std::string path = "/chat/player?" + (uid_.empty() ? "name=" + text::url_encoded(asked_) : "uid=" + text::url_encoded(uid_));
    Value reply = co_await game_->online_client->get(path);
    if (reply.has("error")) {
      say(server_words::why(reply));
      co_return;
    }
    player_ = reply;
    draw_player();
  }

  Task act(std::string path) {
    // busy_ lets one deed run at a time, so a second press while the answer is awaited does
    // nothing.
    if (busy_ || !chat::online(*game_)) co_return;
    busy_ = true;
    const Value whom = dict_of("uid", player_["uid"]);
    Value reply = co_await sure_post(*game_->online_client, path, whom);
    busy_ = false;
    if (reply.has("error")) {
      // An error leaves player_ and the buttons as they are and only replaces the status line, so
      // the player can press again.
      status_->text = server_words::why(reply);
      status_->ink = inked(warm_glass::BAD_INK);
      co_return;
    }
    // The answer may hold only some fields; those it lacks keep the value that load brought.
    for (const auto& [field, value] : reply["player"].entries()) player_.set(field, value);
    if (path == "/chat/block") chat::forget(player_["uid"].id());
    if (path == "/chat/unblock") chat::hear_again(player_["uid"].id());
    draw_player();
  }

  // Points the shared chat room at this player and opens it, then removes the card at once,
  // without the closing motion. On the base menu an open page is closed too.
  void whisper() {
    chat::Room& room = chat::room();
    room.whisper_to = shown_name();
    room.channel = "Whisper";
    room.expanded = room.begins = true;
    if (game_->base_menu) game_->close_modal();
    remove();
  }

  // Until a reply has come, or if it has no name, the name the card was opened with serves.
  std::string shown_name() const { return player_["name"].text(asked_); }

  // Empties the card and draws the ground and header that every state shares. status_ points to a
  // removed label after this, until draw_player sets it anew.
  void begin(Color light) {
    card_->remove_children();
    Control& ground = card_->add<Control>();
    // Lies inside the border of 2, and so its corners are rounded by 24 - 2 = 22.
    ground.place({2, 2, SIZE.x - 4, SIZE.y - 4});
    ground.clips = true;
    ground.clip_radius = 22;
    ground.add<Drawing>([light](Canvas& canvas) {
      soft_spot(canvas, {132, 178}, {250, 250}, light.alpha(warm_glass::DARK ? 0.3 : 0.85));
      canvas.gradient({0, 0, 636, 56}, rgb(0x3fa3a0), rgb(0x2b8587), rgb(0x236f75), rgb(0x2f8f8c));
      canvas.rect({0, 55, 636, 2}, WHITE.alpha(0.55));
    });
    game_->picture(slip(*card_, {18, 12, 36, 36}, WHITE, 11), "assets/ui/imagegen_v0769/base/crew.png", {4, 4, 28, 28});
    game_->heading(*card_, both("Player profile", "โปรไฟล์ผู้เล่น"), {66, 12, 400, 36}, 22, WHITE).align_down = Down::MIDDLE;
    // The button may still be pressed when the card is going, so it holds a Handle and asks it
    // first.
    named("PlayerCardClose", game_->button(*card_, "X", {584, 11, 40, 38}, [self = Handle(*this)] { if (self) motion::go(*self); })).take_focus();
  }

  void say(const Text& words) {
    begin(CLEAR);
    game_->label(*card_, words, {60, 130, SIZE.x - 120, 150}, 19, Game::INK_MUTED).aligned(Across::CENTRE).wrap = true;
    add_close();
  }
  void add_close() {
    named("PlayerCardAction0", as(Means::CLOSE, game_->button(*card_, both("Close", "ปิด"), {225, 360, 190, 54}, [self = Handle(*this)] { if (self) motion::go(*self); }, 18)));
  }

  void draw_player() {
    const std::string portrait = player_["portrait"]["hero"].text();
    // A portrait this game's content does not know falls back to the player's hero.
    const std::string hero = game_->content["heroes"].has(portrait) ? portrait : player_["hero"].text();
    begin(hero_colour(hero));
    const bool here = player_["online"].flag();
    const Color light = here ? presence::HERE : presence::AWAY;
    hero_face(*game_, *card_, {134, 164}, 80, hero, light, shown_name());
    Label& called = named("PlayerCardName", game_->heading(*card_, exact(shown_name()), {20, 252, 228, 36}, 22)).aligned(Across::CENTRE);
    called.ellipsis = true;
    staff_tag::mark(*game_, called, player_["tag"]);
    const Text words = presence::words(here);
    // Centres dot and words together under the face at 134. Words 60 wide give left = 134 - (60 +
    // 16) / 2 = 96: the dot's middle is at 101, the words run from 112 to 172, and the row from 96
    // to 172 has its middle at 134.
    const float left = 134 - (text_width(words, ui_fonts::bold(), 15) + 16) / 2;
    card_->add<Drawing>([left, light](Canvas& canvas) { canvas.disc({left + 5, 300}, 5, light); });
    game_->heading(*card_, words, {left + 16, 289, 120, 22}, 15, inked(here ? warm_glass::GOOD_INK : rgb(0x70787d))).align_down = Down::MIDDLE;
    const std::string uid = player_["uid"].id();
    game_->label(*card_, exact("UID " + (uid.empty() ? "-" : uid)), {20, 311, 228, 20}, 14, Game::INK_MUTED).aligned(Across::CENTRE);
    add_facts();
    const Color ink = player_["friend"].text() == "friend" ? inked(rgb(0x24452c)) : Game::INK_MUTED;
    status_ = &named("PlayerCardStatus", game_->label(*card_, standing(player_), {20, 332, SIZE.x - 40, 24}, 15, ink)).aligned(Across::CENTRE);
    if (player_["friend"].text() == "self") add_close();
    else add_deeds();
  }

  void add_facts() {
    // Four rows of 60 and 5 above and below make the panel 250 high; another row needs the 4
    // changed as well.
    constexpr float HIGH = 60;
    Panel& facts = slip(*card_, {264, 74, 356, 4 * HIGH + 10}, WHITE, 18, WHITE, 1);
    BoxStyle raised = facts.style;
    warm_glass::cast_shadow(raised, warm_glass::Height::BUTTON);
    facts.style = raised;
    // An empty or missing field is shown as a dash, so the row does not look broken.
    auto known = [this](const char* field) { return exact(player_[field].text().empty() ? "-" : player_[field].text()); };
    struct Fact { Text name, value; };
    const Fact rows[] = {{both("Level", "เลเวล"), fill(exact("Lv.%d"), player_["level"].whole(1))},
                         {both("Account CP", "CP บัญชี"), exact("CP  " + combat_power::text(std::max<int64_t>(0, player_["cp"].whole())))},
                         {both("Guild", "กิลด์"), known("guild")},
                         {both("Country", "ประเทศ"), exact(first_setup::country_name(player_["country"].text()))}};
    float y = 5;
    for (const Fact& row : rows) {
      game_->label(facts, row.name, {20, y, 120, HIGH}, 16, Game::INK_MUTED).align_down = Down::MIDDLE;
      // The rows start at y = 5, 65, 125 and 185, so only the second, Account CP, lies between 5
      // and 125 and turns gold. Moving rows moves the gold to whichever comes second.
      Label& value = game_->heading(facts, row.value, {140, y, 196, HIGH}, 21, y > 5 && y < 5 + 2 * HIGH ? inked(GOLD) : Game::INK).aligned(Across::RIGHT);
      value.ellipsis = true;
      // The line belongs to the top of a row, so the first has none.
      if (y > 5) facts.add<ColorArea>(warm_glass::DARK ? WHITE.alpha(0.15) : rgb(0x6b5431, 0.15)).place({18, y, 320, 1});
      y += HIGH;
    }
  }

  void add_deeds() {
    constexpr float GAP = 12;
    const std::vector<Deed> deeds = deeds_for(player_);
    // Shares out the width between margins of 22. Three buttons get (596 + 12) / 3 - 12, about
    // 190.7 each, two get 292, and one gets 596, so the last always ends at 618.
    const float wide = (SIZE.x - 44 + GAP) / float(deeds.size()) - GAP;
    for (size_t i = 0; i < deeds.size(); i++) {
      const Deed& deed = deeds[i];
      // The path is copied into a string of its own, because deeds is gone by the time the button
      // is pressed.
      auto press = [self = Handle(*this), path = std::string(deed.path)] {
        if (!self) return;
        if (path.empty()) return self->whisper();
        // act can end in draw_player, which removes the very button being pressed, so it starts at
        // the frame's end and not inside the press.
        at_frame_end(*self, [card = self.get(), path] { card->act(path); });
      };
      Button& button = named("PlayerCardAction" + std::to_string(i), game_->button(*card_, deed.caption, {22 + (wide + GAP) * float(i), 360, wide, 54}, press, 18));
      if (deed.kind == Deed::GOOD) warm_glass::green_button(button);
      if (deed.kind != Deed::BAD) continue;
      BoxStyle red = warm_glass::surface(dyed(rgb(0xfbd9d3)), rgb(0xf3b7ae), 14);
      warm_glass::cast_shadow(red, warm_glass::Height::BUTTON);
      warm_glass::color_button(button, red, 0, 0.08);
      for (Look look : ALL_LOOKS) button.set_ink(look, inked(rgb(0x8a3d34)));
    }
  }

  Handle<Game> game_;
  const std::string uid_, asked_;
  Value player_;
  Panel* card_ = nullptr;
  Label* status_ = nullptr;
  bool busy_ = false;
};

}  // namespace

// At most one card is open: an earlier one is removed before the new one is added. With neither
// uid nor name there is nobody to ask for, so nothing opens and an open card stays.
Node* open(Game& game, const std::string& uid, const std::string& player) {
  if (uid.empty() && player.empty()) return nullptr;
  Item& root = game.tree().root();
  if (Node* before = root.child(NAME)) before->remove();
  return &root.add<PlayerCard>(game, uid, player);
}

// Lets the card be opened by the place name "player_card" with a uid, a name or both; with
// neither, open does nothing.
places::List places_here() {
  static const places::Place LIST[] = {{"player_card", [](Game& game, const Value& who) { open(game, who["uid"].id(), who["name"].text()); }}};
  return LIST;
}

}  // namespace player_card
