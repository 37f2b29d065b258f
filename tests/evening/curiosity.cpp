#include "evening/curiosity.h"
#include <algorithm>
#include "base/locale.h"
#include "base/text.h"
#include "engine/controls/button.h"
#include "engine/controls/field.h"
#include "engine/system/window.h"

namespace {

// Of many things of one kind, one is enough.
std::string kind_of(const Hand::Thing& thing) {
  std::string kind;
  for (char c : thing.sign.empty() ? thing.called() : thing.sign) if (c < '0' || c > '9') kind += c;
  return kind;
}

// Whose press may change nothing: an empty message, the last step of a count, the same news once more, a sound.
constexpr const char* MAY_REST[] = {"Pool", "ChatSend", "Paste", "Clear", "Quantity", "Refresh", "Retry", "Quit", "Tab", "Row_", "RevealCard_", "DefenderLocked_", "Volume_", "Sound_"};

// One of several, which look otherwise: it is chosen already.
bool stands_out(const Control& control) {
  const auto* one = dynamic_cast<const Button*>(&control);
  if (!one || !one->parent()) return false;
  const BoxStyle own = one->style(Look::NORMAL);
  return std::any_of(one->parent()->children().begin(), one->parent()->children().end(), [&](const Own<Node>& node) {
    const auto* other = dynamic_cast<const Button*>(node.get());
    if (!other || other == one || other->size.y != one->size.y) return false;
    const BoxStyle its = other->style(Look::NORMAL);
    return its.fill != own.fill || its.border != own.border;
  });
}

bool may_rest(const Hand::Thing& thing) {
  const std::string kind = kind_of(thing);
  return kind.empty() || stands_out(*thing.control) || std::any_of(std::begin(MAY_REST), std::end(MAY_REST), [&kind](const char* part) { return text::contains(kind, part) || text::contains(kind, locale::translate(part)); });
}

}  // namespace

std::string Curiosity::page() const {
  const std::vector<std::string> title = hand_.all_words("PageTitle");
  return title.empty() ? "" : title[0];
}

// To tell whether a press did anything at all.
std::string Curiosity::all_there_is() const {
  std::string all = std::to_string(machine::pretend().opened.size()) + machine::clipboard();
  for (const Hand::Thing& thing : hand_.things()) {
    const Rect at = thing.control->on_screen();
    all += thing.sign + std::to_string(int(at.x)) + "," + std::to_string(int(at.y));
    if (const auto* button = dynamic_cast<const Button*>(thing.control.get())) all += button->style(Look::NORMAL).fill.hex() + std::to_string(button->on());
  }
  for (const std::string& words : hand_.all_words()) all += words;
  if (player_.device.server) all += std::to_string(player_.device.server->wire.calls.size());
  return all;
}

void Curiosity::explore(int steps) {
  player_.diary.chapter = "curious";
  for (int i = 0; i < steps; i++) {
    if (machine::asked_to_quit() || !hand_.things("LoginSignIn").empty()) player_.sit_down();
    step();
  }
}

void Curiosity::step() {
  Random& taste = player_.taste;
  const std::vector<Hand::Thing> things = hand_.things();
  if (things.empty()) return hand_.wait(0.3);
  if (taste.chance(0.08)) hand_.press_key(Key::ESCAPE);
  else if (taste.chance(0.02)) hand_.press_key(Key::ENTER);
  else if (taste.chance(0.1)) hand_.hover(taste.pick(things)), hand_.wait(0.8);
  else press_something(things);
  hand_.wait(taste.pick(std::vector<double>{0, 0, 0.05, 0.2, 0.5}));
}

void Curiosity::press_something(const std::vector<Hand::Thing>& things) {
  Random& taste = player_.taste;
  const std::string where = page() + " > ";
  auto often = [&](const Hand::Thing& thing) { return pressed[where + kind_of(thing)]; };
  int least = often(things[0]);
  for (const Hand::Thing& thing : things) least = std::min(least, often(thing));
  std::vector<const Hand::Thing*> tempting;
  for (const Hand::Thing& thing : things) if (often(thing) == least || taste.chance(0.1)) tempting.push_back(&thing);
  const Hand::Thing& thing = *taste.pick(tempting);
  const std::string key = where + kind_of(thing);
  pressed[key]++;
  const bool rests = may_rest(thing);
  const std::string before = all_there_is();
  if (const auto* field = dynamic_cast<const TextField*>(thing.control.get())) {
    const std::string name = field->name.empty() ? field->placeholder->shown() : field->name;
    if (!hand_.write(exact(name), taste.chance(0.5) ? std::to_string(taste.whole(0, 2000)) : "Nong")) player_.diary.complain("a field that takes no letters: " + key);
    return;
  }
  if (!hand_.press(thing)) return;
  if (!rests) look_what_it_did(key, before);
  if (taste.chance(0.1)) hand_.press(thing);
}

void Curiosity::look_what_it_did(const std::string& key, const std::string& before) {
  if (all_there_is() != before) return;
  hand_.wait(0.6);
  if (all_there_is() == before) player_.diary.complain("a press that does nothing: " + key);
}
