#include "game/online/name_field.h"
#include "base/text.h"
#include "game/hub/game.h"
#include "game/look/by_day.h"
#include "game/online/first_setup.h"
#include "game/online/online_client.h"
#include "game/online/server_words.h"
#include "game/online/sign_in_look.h"
#include "game/rules/player_look.h"

namespace {

constexpr int LONGEST = 16;
constexpr double PAUSE = 0.45;

Text reason_of(const Value& reply) {
  const std::string code = reply["reason"].text();
  if (const char* words = player_look::name_refusal(code)) return exact(server_words::friendly(words));
  return exact(reply["message"].text(code));
}

}  // namespace

NameField::NameField(Game& game, const std::string& name, float wide) : game_(game) {
  size = {wide, 98};
  game.label(*this, both("In-game name (other players see it)", "ชื่อในเกม (คนอื่นจะเห็นชื่อนี้)"), {0, 0, wide, 22}, 15, Game::INK_MUTED);
  field_ = &named("SetupName", sign_in_look::field(*this, both("Your name", "ตั้งชื่อของคุณ"), {0, 24, wide, 50}));
  field_->most = LONGEST;
  field_->set_text(name);
  status_ = &named("SetupNameStatus", game.label(*this,
      both("2-16 letters (Thai) or 2-10 (other), no one else may have it", "ไทย 2-16 ตัว / อังกฤษ 2-10 ตัว ห้ามซ้ำกับคนอื่น"), {0, 76, wide, 22}, 14,
      Game::INK_MUTED));
  field_->edited.connect([this](const std::string& typed) {
    const size_t most = player_look::name_limit(typed);
    if (cuts && text::length(typed) > most) {
      field_->set_text(text::left(typed, most));
      field_->set_caret(most);
    }
    check_soon();
  });
  field_->submitted.connect([this](const std::string&) {
    entered.emit();
    submit();
  });
  if (!name.empty()) check_soon();
}

std::string NameField::written() const { return text::trim(field_->text()); }

void NameField::begin_writing() {
  field_->take_focus();
  field_->set_caret(text::length(field_->text()));
}

// Nobody has to press twice because the server still looks.
void NameField::submit() {
  submits_ = checking_;
  if (!checking_) submitted.emit();
}

void NameField::check_soon() {
  submits_ = false;
  if (!game_.online_client->connected()) return changed.emit();
  checking_ = usable_ = true;                   // for all that is known of this one
  say(both("Checking...", "กำลังเช็กชื่อ..."), Game::INK_MUTED);
  if (timer_) stop_timer(timer_);
  timer_ = after(*this, PAUSE, [this] { check(); });
  changed.emit();
}

Task NameField::check() {
  timer_ = 0;
  const std::string asked = written();
  Value reply = co_await first_setup::check_name(game_, asked);
  if (asked != written() || timer_) co_return;  // there is a later one
  const bool free = reply["ok"].flag();
  usable_ = free || reply.has("error");         // when nobody can say, the server says so in the end
  checking_ = false;
  if (reply.has("error")) say(Text(), Game::INK_MUTED);
  else if (free) say(both("This name is free", "ชื่อนี้ใช้ได้"), inked(warm_glass::GOOD_INK));
  else say(reason_of(reply), inked(sign_in_look::WRONG));
  changed.emit();
  if (std::exchange(submits_, false)) submitted.emit();
}

void NameField::say(Text words, Color ink) {
  status_->text = std::move(words);
  status_->ink = ink;
}
