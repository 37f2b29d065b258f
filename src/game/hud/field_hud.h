// The controls around the battlefield. This one only says where each stands and when the whole is built anew (in another theme or
// language); every piece reads the facts that it shows by itself, and rests while they stay as they are.
//
// On a small window they have another layout (hud_room). On others everything but the "+" on the wall is drawn at nine tenths. A map's
// stored layout may move what is registered with a name.
#pragma once
#include <string>
#include "engine/controls/button.h"
#include "engine/controls/label.h"
#include "game/hud/run_chat.h"

class Game;
struct HudSpot;

class FieldHud : public Control {
 public:
  explicit FieldHud(Game& game);

 protected:
  void update(double seconds) override;
  void leave() override;

 private:
  void build();
  void add_navigation(Node& room);
  void add_upper_edge(Node& room);
  void add_meter(Node& room);
  void add_words(Node& room);
  void add_way_home(Node& room);
  void add_version(Node& room);
  void show_phase();
  bool has_other_room() const;
  void stand(Control& part, const HudSpot& spot, const char* layout_id = nullptr, const char* title = nullptr);

  Game& game_;
  Label* hint_ = nullptr;
  Button* home_ = nullptr;
  bool choosing_ = false;                              // who defends the wall: as it is shown
  uint32_t shelter_ = 0;                               // the boss who protects the others, and was announced
  int64_t seen_whisper_ = RunChat::newest_whisper();   // what was said before the run was seen in the camp
  std::string theme_, language_;                       // in which it was built
};
