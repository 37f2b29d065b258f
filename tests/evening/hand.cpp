/*
 * Lists what a press would reach on the stage, and turns a wish such as pressing a word into input
 * there. Words, tips and signs pick a thing from that list; reach() then scrolls to it and checks
 * again that it is still there and lies free. What goes into the diary is told through begins
 * before the input, and finish() runs one frame before done is called. Game time moves only in
 * wait(), so any call that scrolls or finishes also lets the game go on, and controls may vanish
 * meanwhile.
 */
#include "evening/hand.h"
#include <algorithm>
#include <chrono>
#include <optional>
#include "base/clocks.h"
#include "base/text.h"
#include "engine/controls/button.h"
#include "engine/controls/field.h"
#include "engine/controls/label.h"
#include "engine/controls/range.h"
#include "engine/controls/scroll.h"
#include "engine/net/http.h"
#include "server/loopback_server.h"
#include "stage/stage.h"

// Pictures among the words are not read.
static std::string read(std::string markup) {
  for (size_t from; (from = markup.find("[img")) != std::string::npos;) {
    const size_t to = markup.find("[/img]", from);
    // "a[img]x.png[/img]b" has from 1 and to 11, so 16 characters go and "ab" is left. Without a
    // closing tag everything from the picture on is cut, which also ends the loop.
    markup.erase(from, to == std::string::npos ? to : to + 6 - from);
  }
  return text::without_tags(markup);
}

std::string words_on(const Control& control) {
  if (auto* button = dynamic_cast<const Button*>(&control)) return button->text->shown();
  if (auto* label = dynamic_cast<const Label*>(&control)) return label->text->shown();
  if (auto* rich = dynamic_cast<const RichLabel*>(&control)) return read(rich->text->shown());
  if (auto* field = dynamic_cast<const TextField*>(&control)) return field->text().empty() ? field->placeholder->shown() : field->text();
  return {};
}

namespace {

// The first matching kind decides: a disabled button is refused even if its cursor is a hand.
bool takes_presses(Control& control) {
  if (auto* button = dynamic_cast<Button*>(&control)) return !button->disabled;
  if (auto* field = dynamic_cast<TextField*>(&control)) return !field->disabled && field->editable;
  return dynamic_cast<Slider*>(&control) || control.cursor == Cursor::HAND;
}

// The part of the screen where it can be seen: its own place, or the outermost list in which it may lie further down.
Rect seen_at(const Control& control) {
  const Scroll* list = nullptr;
  // The walk goes outward and each list that does not hold the control's middle replaces the one
  // before, so the outermost such list remains.
  for (const Scroll* s = control.above<Scroll>(); s; s = s->above<Scroll>()) if (!s->on_screen().has(control.on_screen().middle())) list = s;
  return list ? list->on_screen() : control.on_screen();
}

// First climbs from the topmost control at that point, as long as each lets presses pass to what
// it stands on. If the control's own place holds the point and the climb missed it, something
// covers it. Otherwise the point lies in a list, and it is enough that the topmost thing there
// belongs to a list around the control: scrolling can then bring it up.
bool lies_free(Tree& tree, const Control& control) {
  const Vec2 at = seen_at(control).middle();
  const Control* top = tree.under(at);
  for (const Control* c = top; c; c = c->pointer == Pointer::PASS ? c->above<Control>() : nullptr) if (c == &control) return true;
  if (control.on_screen().has(at)) return false;
  for (const Scroll* s = control.above<Scroll>(); s; s = s->above<Scroll>()) if (top && (top == s || top->is_below(*s))) return true;
  return false;
}

// The control's own words come first, and says() relies on that order. Parts that take presses are
// left out, since they can be things of their own.
std::vector<std::string> words_of(const Control& control) {
  std::vector<std::string> all;
  auto add = [&all](const std::string& words) { if (!text::trim(words).empty() && std::find(all.begin(), all.end(), words) == all.end()) all.push_back(words); };
  add(words_on(control));
  control.each([&](Node& node) { if (Control* part = node.as_control(); part && part->shown() && !takes_presses(*part)) add(words_on(*part)); });
  return all;
}

}  // namespace

std::string Hand::Thing::called() const {
  if (words.empty()) return tip.empty() ? sign : text::replace(tip, "\n", " ");
  std::string all;
  // The length is tested before adding, so the last piece may run over: of three pieces of 30
  // characters, two are taken.
  for (const std::string& one : words) if (all.size() < 40) all += (all.empty() ? "" : " / ") + text::replace(one, "\n", " ");
  return all;
}

// ---- eyes ----

std::vector<Hand::Thing> Hand::things() const {
  std::vector<Thing> all;
  stage_->tree().root().each([&](Node& node) {
    Control* control = node.as_control();
    if (!control || !control->shown() || !takes_presses(*control) || !lies_free(stage_->tree(), *control)) return;
    all.push_back({*control, control->name, words_of(*control), control->tip.shown()});
  });
  return all;
}

std::vector<Hand::Thing> Hand::things(std::string_view sign) const {
  std::vector<Thing> all = things();
  std::erase_if(all, [sign](const Thing& thing) { return !text::begins(thing.sign, sign); });
  return all;
}

// The answer points into the given list, which has to outlive it; press() therefore keeps its list
// in a variable.
static const Hand::Thing* says(const std::vector<Hand::Thing>& things, const std::string& words) {
  constexpr size_t MOST = 12;
  // A button whose first words are "Play" wins over a card that has them third, even if the card
  // comes earlier. Tips count only when no words fit.
  for (size_t place = 0; place < MOST; place++)  // who says it first is meant before who says it among others
    for (const Hand::Thing& thing : things) if (place < thing.words.size() && thing.words[place] == words) return &thing;
  for (const Hand::Thing& thing : things) if (thing.tip == words) return &thing;
  return nullptr;
}

bool Hand::sees(const Text& words) const { return says(things(), words.shown()); }

// Unlike things(), this also takes what is covered or scrolled out of sight, and keeps repeated
// words. An unknown part gives an empty list.
std::vector<std::string> Hand::all_words(std::string_view part) const {
  std::vector<std::string> all;
  auto read = [&all](Node& node) {
    Control* control = node.as_control();
    if (!control || !control->shown()) return;
    std::string words = words_on(*control);
    if (!text::trim(words).empty()) all.push_back(std::move(words));
  };
  Node* from = part.empty() ? &stage_->tree().root() : stage_->tree().root().find(part);
  if (!from) return all;
  read(*from);
  from->each(read);
  return all;
}

bool Hand::reads(const Text& words) const {
  for (const std::string& one : all_words()) if (text::contains(one, words.shown())) return true;
  return false;
}

// ---- fingers ----

bool Hand::reach(const Handle<Control>& control) {
  if (!control || !control->shown() || !takes_presses(*control)) return false;
  bool scrolled = false;
  for (Scroll* list = control->above<Scroll>(); list; list = list->above<Scroll>()) {
    const Vec2 before = list->offset();
    list->show(*control);
    scrolled |= list->offset() != before;
  }
  // Even a wait of 0 runs one frame, so the new offset takes effect before the control is looked
  // for again.
  if (scrolled) wait(0);
  return control && lies_free(stage_->tree(), *control);  // that frame may have built the page anew
}

void Hand::finish() {
  wait(0);
  done();
}

bool Hand::press(const Thing& thing) {
  if (!reach(thing.control)) return false;
  // Told only once the control is reached, so a press that fails leaves no deed behind.
  begins(thing.called());
  stage_->press(*thing.control);
  finish();
  return true;
}

bool Hand::press(const Text& words) {
  const std::vector<Thing> all = things();
  const Thing* meant = says(all, words.shown());
  return meant && press(*meant);
}

bool Hand::press_sign(std::string_view sign) {
  const std::vector<Thing> all = things(sign);
  return !all.empty() && press(all[0]);
}

// The first shown control with exactly the heading's words sets the place; it need not take
// presses itself. Among the things that say the wanted words, the one whose middle is closest is
// pressed, and the earlier one on a tie.
bool Hand::press_near(const Text& heading, const Text& words) {
  std::optional<Vec2> place;
  stage_->tree().root().each([&](Node& node) {
    Control* control = node.as_control();
    if (!place && control && control->shown() && words_on(*control) == heading.shown()) place = control->on_screen().middle();
  });
  if (!place) return false;
  const std::vector<Thing> all = things();
  const Thing* nearest = nullptr;
  auto far = [&place](const Thing& thing) { return place->distance(thing.control->on_screen().middle()); };
  for (const Thing& thing : all) {
    const bool says_so = thing.tip == words.shown() || std::find(thing.words.begin(), thing.words.end(), words.shown()) != thing.words.end();
    if (says_so && (!nearest || far(thing) < far(*nearest))) nearest = &thing;
  }
  return nearest && press(*nearest);
}

void Hand::tap() {
  begins("taps anywhere");
  stage_->press(stage_->tree().size() * Vec2(0.5, 0.97));
  finish();
}

bool Hand::write(const Text& field, std::string_view words) {
  for (const Thing& thing : things()) {
    auto* found = dynamic_cast<TextField*>(thing.control.get());
    // reach() stands last, so only a field that matches is scrolled to; one that matches but can't
    // be reached is passed over for the next.
    if (!found || (found->placeholder->shown() != field.shown() && found->name != field.words()) || !reach(thing.control)) continue;
    begins(found->name + ": \"" + std::string(found->secret ? "..." : words) + "\"");
    // The raw pointer found may be used only while this handle still holds, hence the test before
    // each key.
    const Handle<Control>& there = thing.control;  // what it stands on may close at any key
    stage_->press(*found);
    if (there && stage_->tree().focus() != found) return false;
    // Selecting all and deleting clears the old text, so the new words replace it instead of
    // joining it.
    if (there) stage_->key(Key::A, {.ctrl = true});
    if (there && !found->text().empty()) stage_->key(Key::BACKSPACE);
    if (there) stage_->type(words);
    finish();
    return true;
  }
  return false;
}

void Hand::press_key(Key key) {
  begins(key == Key::ESCAPE ? "Escape" : key == Key::ENTER ? "Enter" : "a key");
  stage_->key(key);
  finish();
}

void Hand::hover(const Thing& thing) {
  if (reach(thing.control)) stage_->hover(*thing.control);
}

bool Hand::drag(const Thing& from, const Thing& to) {
  // Reaching the second may scroll and run a frame in which the first disappears, so its handle is
  // tested once more.
  if (!reach(from.control) || !reach(to.control) || !from.control) return false;
  begins(from.called() + " onto " + to.called());
  stage_->drag(*from.control, *to.control);
  finish();
  return true;
}

// ---- patience ----

// Whatever was asked is answered now, however slow this machine is; by the game's clock no time has passed.
static void hear_answers() {
  constexpr double LONGEST = 2;             // of real time: some servers never answer
  // Both ends are polled in turn, as a request needs the server's answer and then its receipt. The
  // limit is measured by the steady clock because the game's clock stands still here.
  for (const auto began = std::chrono::steady_clock::now(); http::waits();) {
    LoopbackServer::poll_all();
    http::poll();
    if (std::chrono::duration<double>(std::chrono::steady_clock::now() - began).count() > LONGEST) return;
  }
}

void Hand::wait(double seconds, double frame) {
  // Time passes in whole frames: 0.5 seconds in frames of 0.2 take three frames and move the clock
  // by 0.6. Answers are heard before each frame and once after the last, so what the last frame
  // asked is not left open.
  for (double left = seconds; ; left -= frame) {
    hear_answers();
    clocks::advance(frame);
    stage_->frame(frame);
    LoopbackServer::poll_all();
    if (left <= frame) break;
  }
  hear_answers();
}

bool Hand::wait_until(const std::function<bool()>& come_about, double most) {
  // Looks before waiting, so what is already true costs no time. Even with a limit of 0 it waits
  // once and looks again.
  for (double waited = 0; !come_about(); waited += 0.05) {
    if (waited > most) return false;
    wait(0.05);
  }
  return true;
}
