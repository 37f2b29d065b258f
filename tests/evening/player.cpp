#include "evening/player.h"
#include <algorithm>
#include "base/text.h"
#include "game/online/server_words.h"
#include "stage/fate.h"

namespace {

constexpr const char* PASSWORD = "correct horse battery";

std::string names_of(const std::vector<Hand::Thing>& things) {
  constexpr size_t MOST = 600;
  std::string all;
  for (const Hand::Thing& thing : things) if (all.size() < MOST) all += (all.empty() ? "" : ", ") + thing.sign + " \"" + thing.called() + "\"";
  return all;
}

}  // namespace

Player::Player(StandIn* server, Who who) : device(server, who.language), taste(who.seed), who(std::move(who)) {
  fate::decide(this->who.seed);
  checks.own_name = this->who.name;
  hand.begins = [this](const std::string& deed) {
    diary.note(deed);
    if (device.server && taste.chance(troubled)) break_line();
  };
  hand.done = [this] { checks.look(); };
}

// Before or after the server has done what it was asked.
void Player::break_line() {
  constexpr Fault::Kind KINDS[] = {Fault::LOSE_REQUEST, Fault::LOSE_REPLY, Fault::CUT, Fault::REFUSE, Fault::PAGE, Fault::EMPTY, Fault::CHANGED, Fault::SIGN_OUT};
  const Fault::Kind kind = KINDS[taste.whole(0, std::size(KINDS) - 1)];
  diary.note("the line breaks (" + std::to_string(kind) + ")");
  device.server->heal();                                 // one trouble at a time
  device.server->fault({.kind = kind, .times = int(taste.whole(1, 2)), .text = kind == Fault::SIGN_OUT ? "Signed in on another screen" : "Storage unavailable"});
}

bool Player::in_camp() const { return !hand.things("Dock_Play").empty(); }

// Answers whatever stands between them and the camp; what did not work is tried again.
void Player::answer_the_door() {
  const std::string username = text::lower(who.name);
  if (press_sign("RememberedEnter") || press_sign("AskYes") || press_sign("KickedOK") || press("Retry")) return;
  if (press_sign("SetupAccept") || !hand.things("SetupEnter").empty()) {
    if (hand.write(exact("SetupName"), who.name)) hand.wait(1);  // it is looked up
    press_sign("SetupEnter");
  } else if (hand.reads(exact(server_words::friendly("Username already exists")))) {
    has_account_ = true;                                 // made, although the answer was lost
    press_sign("LoginTab_login");
  } else if (has_account_ && hand.write(exact("LoginUsername"), username)) {
    if (taste.chance(0.5)) press_sign("LoginStay");
    hand.write(exact("LoginPassword"), PASSWORD);
    press_sign("LoginSignIn");
  } else if (!has_account_ && press_sign("LoginTab_register") && hand.write(exact("RegisterUsername"), username)) {
    for (const char* field : {"RegisterPassword", "RegisterConfirm"}) hand.write(exact(field), PASSWORD);
    hand.write(exact("RegisterEmail"), username + "@example.com");
    press_sign("RegisterCreate");
    has_account_ = waits_for("Setup", 2);
  } else if (!press_sign("ModalClose")) {                // today's calendar lies open
    hand.wait(0.5);
  }
}

bool Player::sit_down() {
  constexpr int PATIENCE = 30;
  diary.chapter = "start";
  device.start();
  for (int tries = 0; tries < PATIENCE && !in_camp(); tries++) {
    answer_the_door();
    hand.wait(0.5);
  }
  if (in_camp()) return true;
  diary.complain("the way into the camp ends before " + names_of(hand.things()));
  return false;
}

// A page is left by its own way out; what only covers the screen goes by a tap.
bool Player::go_home() {
  constexpr const char* WAYS[] = {"SummaryMainMenu", "RaidMainMenu", "EndlessReceiptOK", "KickedOK", "MenuReturnToBase", "ModalClose", "MenuBack", "GachaOpenAll", "FusionOpenAll", "CutsceneSkip", "CelebrationContinue", "SelectBackToMenu", "GardenAction_home"};
  for (int tries = 0; tries < 40; tries++) {
    if (in_camp()) return true;
    if (!hand.things("SettingsBack").empty() && press(both("Apply", "ใช้งาน"))) continue;  // what was tried on stays
    if (hand.reads("RETURN TO BASE?") && press("Confirm")) continue;
    const bool outside = !hand.things("LoginTab_").empty();  // somebody has played elsewhere
    const bool left = !outside && std::any_of(std::begin(WAYS), std::end(WAYS), [this](const char* way) { return hand.press_sign(way); });
    if (outside) answer_the_door();
    else if (!left && tries % 3 == 0) hand.press_key(Key::ESCAPE);
    else if (!left) hand.tap();
    hand.wait(0.3);
  }
  diary.complain("no way home");
  return false;
}

bool Player::pursue(const std::string& name) {
  const auto& all = all_wishes();
  const auto wish = std::find_if(all.begin(), all.end(), [&name](const Wish& one) { return one.name == name; });
  if (wish == all.end()) return false;
  diary.chapter = name;
  const bool came_true = wish->pursue(*this);
  if (!came_true) diary.note("it did not come true; there are " + names_of(hand.things()));
  return go_home() && came_true;
}

bool Player::waits_for(std::string_view sign, double patience) const {
  return device.hand.things(sign).size() || const_cast<Hand&>(hand).wait_until([&] { return !hand.things(sign).empty(); }, patience);
}

bool Player::press(const Text& words, double patience) {
  if (patience > 0) hand.wait_until([&] { return hand.sees(words); }, patience);
  return hand.press(words);
}

bool Player::press_sign(std::string_view sign, double patience) {
  if (patience > 0) waits_for(sign, patience);
  return hand.press_sign(sign);
}

bool Player::press_one_of(std::string_view sign) {
  const std::vector<Hand::Thing> all = hand.things(sign);
  return !all.empty() && hand.press(taste.pick(all));
}

int Player::press_all(std::string_view sign, int most) {
  int count = 0;
  while (count < most && press_sign(sign)) {
    count++;
    hand.wait(0.3);
  }
  return count;
}
