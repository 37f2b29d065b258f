// What every page is built with: one call for each control, the frame of a page, and the way back through those before it.
// The game is one of these, so a page says game.label(...); nothing here knows the player, the run or the fight.
#pragma once
#include <memory>
#include <string>
#include "engine/canvas/canvas.h"
#include "engine/controls/button.h"
#include "engine/controls/label.h"
#include "engine/controls/panel.h"
#include "engine/controls/range.h"
#include "game/look/game_canvas.h"

class GameAudio;
class MenuHistory;

class Pages : public Control {
 public:
  static constexpr Vec2 CANVAS = game_canvas::SIZE;
  static constexpr double UI_SCALE = 0.9;  // of every layer but the battlefield, about the canvas's middle

  Pages();
  ~Pages() override;

  std::shared_ptr<MenuHistory> menu_history;
  GameAudio* sfx = nullptr;
  Control* modal = nullptr;                     // the open page
  Action result_exit;                           // leaving the open page runs this instead of closing it
  bool login_gate = false;                      // the open page is the sign-in or the first set-up
  bool modal_pauses_combat = true;
  bool gacha_animating = false;                 // a reveal is under way: pages stay until it ends

  // ---- colours of texts and surfaces, taken from the player's theme ----
  static Color INK, INK_MUTED, GLASS, GLASS_SOLID, GLASS_CLEAR, GLASS_BORDER, TRACK;
  static void sync_ui_theme();

  bool is_small() const;                        // the window, as on a phone: less is there at once, and larger
  int print(int size) const;                    // of words on a wide page: on a small window no smaller than can be read
  Rect pressable(Rect at, float high) const;    // of a button: on a small window so high, about the same middle, for a fingertip

  // ---- building pages ----
  Label& label(Node& parent, Text text, Rect at, int size = 20, Color ink = INK);
  Label& heading(Node& parent, Text text, Rect at, int size = 22, Color ink = INK);  // bold; large ones shrink until they fit
  RichLabel& rich_label(Node& parent, Text markup, Rect at, int size = 17);
  RichLabel& centered_rich_label(Node& parent, Text markup, Rect at, int size = 17);
  Panel& panel(Node& parent, Rect at, Color fill = GLASS);
  Button& button(Node& parent, Text text, Rect at, Action action, int size = 20);
  Button& folder_tab(Node& parent, Text caption, Rect at, Action action, bool selected, bool below_panel = false);
  Button& navigation_button(Node& parent, Text caption, const std::string& icon, Vec2 at, Action action);
  PictureArea& picture(Node& parent, const std::string& path, Rect at, bool stretch = false);
  Bar& bar(Node& parent, Rect at, Color fill);
  void currency_amount(Node& parent, const std::string& icon, int64_t amount, Rect at, int size = 18);
  void material_cost(Node& parent, const std::string& material, int64_t owned, int64_t required, Rect at);
  BoxStyle style(Color fill, Color border = GLASS_BORDER, float radius = 16);
  void style_button(Button& button);
  static std::string button_sound(const std::string& caption);  // the cue that a caption clicks with

  // ---- pages: one at a time, with a way back ----
  void menu_route(std::string key, Action rebuild);  // call before open_modal: how this page is built again
  Panel& open_modal(Text title, float height = 448, float width = 556, bool pause_combat = true);
  void sign(Panel& body, const std::string& picture);  // stands before the title of a page whose caption has none in the menu
  void turn_page() { turns_ = true; }                // the same page opens next, and shows something else: tabs say so by themselves
  void close_modal(bool clear_history = true);
  void menu_back();
  bool exit_result_modal();
  void renew_modal();                            // what stands on it has changed: it is built anew as soon as nobody is in the middle of something there
  bool login_gate_open() const { return modal && login_gate; }

  // Runs a player's action: through the server while signed in, else at once. In a row: who presses quickly means each press,
  // and the next one waits for its turn. Its button has no action then, and calls this itself.
  virtual void perform(Action action, bool in_a_row = false) = 0;
  void step_by_step(Button& button, Action action);  // so, and held down it goes on: once for each page that shows what the last press did

  // Where the player is by the time that such a press has its turn. Whoever has gone on is not called back by a page that it would show.
  int64_t steps = 0;                             // from page to page, so far
  bool gone_on = false;                          // since the press was made that runs now
  class Stay {                                   // pages that open and close while it lives are no steps of the player's
   public:
    explicit Stay(Pages& game) : game_(game), steps_(game.steps) {}
    ~Stay() { game_.steps = steps_; }
    Stay(const Stay&) = delete;

   private:
    Pages& game_;
    const int64_t steps_;
  };

 protected:
  virtual bool left_by_its_own_buttons() const { return false; }  // the open page has no way back
  virtual void button_made(Button&) {}                            // after its own action is connected

 private:
  Panel& page_panel(Control& content, Rect at);
  void add_title(Panel& body, Text title);
  void add_ways_out(Panel& body);
  void note_lists();
  void move_in(Control& content, bool anew, const std::string& pressed);
  bool turns_ = false;
};
