/*
 * Keeps a chat button over the fight, with a dot for unread whispers, and opens or closes the chat
 * box by press or key. The box exists only while it is open, and box_ tells whether it does. The
 * chat room is shared with the rest of the game, so open borrows its expanded flag and close gives
 * it back. What was seen is kept outside, through seen_, and so outlives this control.
 */
#include "game/hud/run_chat.h"
#include <algorithm>
#include "engine/controls/field.h"
#include "engine/tree/tree.h"
#include "game/fight/gains/run_gains.h"
#include "game/hub/game.h"
#include "game/hud/edge_look.h"
#include "game/hud/hud_look.h"
#include "game/hud/hud_room.h"
#include "game/social/chat.h"
#include "game/social/chat_panel.h"

namespace {

constexpr Vec2 SIZE{44, 44};
constexpr hud_room::Two<Vec2> AT{{312, 512}, {359, 636}};
constexpr hud_room::Two<double> SCALE{Game::UI_SCALE, 1.77}, BOX_SCALE{1, 1.55};
constexpr Vec2 FOOT{640, 646};                   // the box grows from there
constexpr float BESIDE_MENU = 80;                // so far to the left, where a small window is no wider than the canvas
constexpr int ABOVE_HUD = 2, BELOW_HUD = -1;
constexpr int CLOSED_ASKS = 8;                   // seconds; open it asks by itself
constexpr Color WHISPER = rgb(0xe5383b);

}  // namespace

int64_t RunChat::newest_whisper() {
  const auto& lines = chat::room().lines;
  // Goes from the newest line back and stops at the first whisper from someone else that has an
  // id. Testing before the decrement keeps an empty list from wrapping around.
  for (size_t i = lines.size(); i-- > 0;) if (lines[i].channel == "Whisper" && lines[i].id && !lines[i].mine) return lines[i].number;
  return 0;
}

RunChat::RunChat(Game& game, int64_t& seen) : game_(game), seen_(seen) {
  name = "RunChat";
  size = Game::CANVAS;
  z = ABOVE_HUD;
  button_ = &named("RunChatButton", game.button(*this, Text(), {AT[game] + hud_room::along_the_foot(game, hud_room::LEFT), SIZE}, [self = Handle(*this)] {
    if (!self) return;
    if (self->box_) self->close();
    else self->open(!self->game_.hud.room.small);      // on a phone the keys would cover the fight: who wants to write touches the line
  }, 14));
  button_->scale = Vec2(SCALE[game], SCALE[game]);
  button_->titled("Chat (Enter)");
  edge_look::dress(*button_, 14);
  button_->add<Drawing>([ink = edge_look::tones().text](Canvas& canvas) {
    for (float x : {13.0f, 22.0f, 31.0f}) canvas.disc({x, 22}, 3.2f, ink);
  });
  dot_ = &named("WhisperDot", button_->add<Drawing>([](Canvas& canvas) {
    canvas.disc({8, 8}, 7.5f, WHITE);
    canvas.disc({8, 8}, 6, WHISPER);
  }));
  dot_->position = {31, -3};
  dot_->visible = false;
  room_ = &hud_look::smaller(*this, FOOT, BOX_SCALE[game]);
  room_->position += hud_room::along_the_foot(game, hud_room::MIDDLE);
  // Moves the box left by what the window's extra width doesn't already give: 80 with no shift, 50
  // with a shift of 30, and nothing from 80 on.
  if (game.hud.room.small) room_->position.x -= std::max(0.0f, BESIDE_MENU - hud_room::along_the_foot(game, hud_room::MIDDLE).x);
}

void RunChat::enter() {
  tree().watch_keys(*this, [this](const InputEvent& event) { return take_key(event); });
  // The ticks also run on while the box is open, so after closing the first request comes within 8
  // seconds.
  every(*this, 1, [this] { if (++ticks_ % CLOSED_ASKS == 0 && !box_) chat_panel::ask(game_); });
}

void RunChat::leave() { close(); }

void RunChat::update(double) {
  z = game_.gains.cards.open || game_.gains.perks.open ? BELOW_HUD : ABOVE_HUD;  // what there is to choose lies over the chat
  if (changes_ != chat::room().changes) look_for_whispers();
}

void RunChat::look_for_whispers() {
  changes_ = chat::room().changes;
  newest_ = newest_whisper();
  // While the box is open the newest whisper counts as seen, whichever channel is shown, so the
  // dot goes out.
  if (box_) seen_ = newest_;
  dot_->visible = newest_ > seen_;
}

bool RunChat::take_key(const InputEvent& event) {
  const bool enter = event.key == Key::ENTER, escape = event.key == Key::ESCAPE;
  if (event.kind != InputEvent::KEY_DOWN || event.repeated || (!enter && !escape)) return false;
  // Returning false leaves the key to others, such as a menu or window that lies over the fight.
  if (game_.base_menu || game_.modal || game_.stage_loading || !shown()) return false;
  if (escape) {
    // Noted before closing, since close removes the box. Escape is taken only if there was a box
    // to close.
    const bool closes = bool(box_);
    close();
    return closes;
  }
  open(true);
  return true;
}

void RunChat::open(bool to_write) {
  if (!box_) {
    chat::Room& room = chat::room();
    camps_ = std::exchange(room.expanded, true);
    // Has to come before look_for_whispers, which puts the dot out, and before the box is made, so
    // that it starts on the whispers.
    if (dot_->visible) room.channel = "Whisper";
    box_ = Handle<Control>(chat_panel::add_box(game_, *room_, [self = Handle(*this)] { if (self) self->close(); }));
    look_for_whispers();
  }
  TextField* field = box_->find<TextField>("ChatInput");
  if (to_write && field) field->take_focus();
}

void RunChat::close() {
  // The flag is given back once. After the reset a second close, such as the one from leave, can't
  // overwrite what others have set since.
  if (camps_) chat::room().expanded = *camps_;
  camps_.reset();
  if (box_) box_->remove();
}
