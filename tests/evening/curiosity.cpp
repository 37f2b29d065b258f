#include "evening/curiosity.h"
#include <algorithm>
#include "base/locale.h"
#include "engine/controls/button.h"
#include "engine/controls/field.h"
#include "engine/system/machine.h"

namespace {

// Of many things of one kind, one is enough.
std::string kind_of(const Hand::Thing& thing) {
  std::string kind;
  for (char c : thing.sign.empty() ? thing.called() : thing.sign) if (c < '0' || c > '9') kind += c;
  return kind;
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

// A press may change nothing: what is chosen already, the last step of a count. One that never does leads nowhere.
void Curiosity::explore(int steps) {
  constexpr int ENOUGH = 4;
  player_.diary.chapter = "curious";
  for (int i = 0; i < steps; i++) {
    if (machine::asked_to_quit() || !hand_.things("LoginSignIn").empty()) player_.sit_down();
    step();
  }
  for (const auto& [thing, presses] : pressed) if (presses.times >= ENOUGH && !presses.changed) player_.diary.complain("a press never does anything: " + thing);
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
  auto often = [&](const Hand::Thing& thing) { return pressed[where + kind_of(thing)].times; };
  int least = often(things[0]);
  for (const Hand::Thing& thing : things) least = std::min(least, often(thing));
  std::vector<const Hand::Thing*> tempting;
  for (const Hand::Thing& thing : things) if (often(thing) == least || taste.chance(0.1)) tempting.push_back(&thing);
  const Hand::Thing& thing = *taste.pick(tempting);
  const std::string key = where + kind_of(thing);
  if (const auto* field = dynamic_cast<const TextField*>(thing.control.get())) {
    pressed[key] = {pressed[key].times + 1, true};
    const std::string name = field->name.empty() ? field->placeholder->shown() : field->name;
    if (!hand_.write(exact(name), taste.chance(0.5) ? std::to_string(taste.whole(0, 2000)) : "Nong")) player_.diary.complain("a field that takes no letters: " + key);
    return;
  }
  const std::string before = all_there_is();
  if (!hand_.press(thing)) return;
  Presses& presses = pressed[key];
  presses.times++;
  if (!presses.changed && all_there_is() == before) hand_.wait(0.6);
  presses.changed |= all_there_is() != before;
  if (taste.chance(0.1)) hand_.press(thing);
}
