#include "game/look/question.h"
#include "game/look/dusk.h"
#include "game/look/means.h"
#include "game/look/menu_history.h"
#include "game/look/menu_icons.h"
#include "game/look/motion.h"
#include "game/look/own_keys.h"
#include "game/look/paper.h"
#include "game/look/thai_wrap.h"
#include "game/look/ui_fonts.h"
#include "game/sound/game_audio.h"

namespace {

constexpr const char *YES = "QuestionYes", *NO = "QuestionNo";
constexpr float WIDTH = 520, EDGE = 28, HEAD = 78, FOOT = 96, BUTTON = 54, UNDER_BUTTONS = 22;
constexpr int SIZE = 19;

// Everything below the title: the words, and room for a row of buttons.
float height_for(const Text& words, float width) {
  TextSetting setting;
  setting.width = width - 2 * EDGE;
  setting.wrap = true;
  return HEAD + FOOT + (words.empty() ? 0 : set_text(words.shown(), ui_fonts::regular(), SIZE, setting)->extent.y);
}

void add_words(Pages& game, Panel& body, Text words) {
  Label& label = game.label(body, std::move(words), {EDGE, HEAD, body.size.x - 2 * EDGE, body.size.y - HEAD - FOOT}, SIZE);
  label.align = Across::CENTRE;
  thai_wrap::balance(label);
}

// "No" at the left, and "yes" at the right.
void add_answers(Pages& game, Panel& body, const Question& question, Action yes, Action no) {
  float wide = (body.size.x - 3 * EDGE) / 2, top = body.size.y - BUTTON - UNDER_BUTTONS;
  Button& left = named(NO, game.button(body, question.no, {EDGE, top, wide, BUTTON}, std::move(no), SIZE));
  Button& right = named(YES, game.button(body, question.yes, {2 * EDGE + wide, top, wide, BUTTON}, std::move(yes), SIZE));
  sounds_as(Means::BACK, left);                        // whatever it reads
  if (menu_icons::path(question.no.words()) == menu_icons::path(question.yes.words())) left.icon = Picture();  // "Cancel" and "Reset" have the same sign
  Button& golden = question.warns ? left : right;
  warm_glass::gold_button(golden);
  golden.take_focus();
}

void close_answers(Control& body) {
  for (const char* name : {YES, NO}) if (Button* button = body.find<Button>(name)) button->disabled = true;
}

// ---- as a page ----

struct Asked { Handle<Control> page; bool left = false; };

// The page before shows what the answer has changed. Signed in, the answer runs again once the server has spoken: then the
// question has been left already, and the page that took its place is built again.
void lead_back(Pages& game, Asked& asked) {
  if (game.modal != asked.page.get()) return;  // the answer has opened a page of its own
  const auto& way = game.menu_history->entries();
  if (!std::exchange(asked.left, true) || !game.modal) {
    game.menu_back();
  } else if (!way.empty()) {
    Action rebuild = way.back().rebuild;
    rebuild();
  }
  asked.page = game.modal;
}

Task answer(Pages& game, std::shared_ptr<Asked> asked, Action action) {
  if (!asked->left && asked->page) close_answers(*asked->page);
  co_await action();
  lead_back(game, *asked);
}

// ---- as a card ----

void dismiss(Control& card) {
  close_answers(card);
  motion::go(card);
}

}  // namespace

void ask(Pages& game, Question question, Action yes, Action no) {
  Panel& body = game.open_modal(question.title, height_for(question.words, WIDTH), WIDTH, game.modal_pauses_combat);
  auto asked = std::make_shared<Asked>(Asked{game.modal});
  add_words(game, body, question.words);
  add_answers(game, body, question, [&game, asked, yes] { return answer(game, asked, yes); }, [&game, asked, no] { return answer(game, asked, no); });
}

Control& ask_over(Pages& game, Panel& page, Question question, Action yes) {
  Control& shade = wait_behind(page, "Question", dismiss);
  float wide = std::min(WIDTH, page.size.x - EDGE), high = height_for(question.words, wide);
  Panel& card = card_before_dusk(shade, {(page.size.x - wide) / 2, (page.size.y - high) / 2, wide, high});
  game.heading(card, question.title, {EDGE, 20, wide - 2 * EDGE, 40}, 26).aligned(Across::CENTRE);
  add_words(game, card, question.words);

  auto close = [card = Handle<Control>(shade)] { if (card) dismiss(*card); };
  add_answers(game, card, question, [close, yes = std::move(yes)] {
    close();
    return yes();
  }, close);
  warm_glass::on_paper(*card.find<Button>(question.warns ? YES : NO));
  settle_keys(card);
  shade.on_input([&game, close](const InputEvent& event) {
    if (event.kind != InputEvent::PRESS) return false;
    if (game.sfx) game.sfx->play("ui_back");
    close();
    return true;
  });
  enlarge_on_phone(card, page.size);
  motion::come(shade, card);
  return shade;
}

void notice(Pages& game, Text title, Text words, Action back, const char* sound, Text caption) {
  constexpr float WIDE = 250;
  Panel& body = game.open_modal(std::move(title), height_for(words, WIDTH), WIDTH, game.modal_pauses_combat);
  if (game.sfx) game.sfx->play(sound);
  auto asked = std::make_shared<Asked>(Asked{game.modal});
  add_words(game, body, std::move(words));
  Rect at{(WIDTH - WIDE) / 2, body.size.y - BUTTON - UNDER_BUTTONS, WIDE, BUTTON};
  Button& close = named(YES, game.button(body, std::move(caption), at, [&game, asked, back = std::move(back)] { return answer(game, asked, back); }, SIZE));
  warm_glass::gold_button(close);
  close.take_focus();
}
