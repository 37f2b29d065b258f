// The controls around the battlefield that others read or change. They are built once, with the battlefield; a stored
// layout may move those that stand in `layout_targets`.
#pragma once
#include <array>
#include <map>
#include <string>
#include <vector>

class Bar;
class Button;
class Control;
class Label;
class Panel;
class PictureArea;
class Scroll;

struct LayoutTarget { std::string title; Control* node = nullptr; };

struct Hud {
  std::map<std::string, LayoutTarget> layout_targets;
  Control* ui_root = nullptr;
  Control* run_hud = nullptr;
  Control* damage_meter = nullptr;
  Button* plus = nullptr;                   // on the bunker: choose a defender

  // ---- the hero's plate ----
  PictureArea *portrait = nullptr, *portrait_base = nullptr;
  Bar* hp_bar = nullptr;
  Label *hp_text = nullptr, *level_text = nullptr, *hero_title = nullptr;
  Control* level_ring = nullptr;
  Control* ammo_pips = nullptr;
  Label* ammo_text = nullptr;
  std::vector<Label*> stat_card_values, stat_card_bonus;

  // ---- the wave ----
  Control* wave_ring = nullptr;
  Label *stage_text = nullptr, *wave_text = nullptr, *timer_text = nullptr, *hint = nullptr, *headshot_notice = nullptr, *version_text = nullptr;
  Button *speed_button = nullptr, *player_speed_button = nullptr;
  Label *speed_button_label = nullptr, *player_speed_label = nullptr;

  // ---- skills and the run's upgrades ----
  std::vector<int> skill_display_indices;   // which skill each button casts
  std::vector<Button*> skill_buttons;
  std::vector<Label*> skill_status_labels;
  std::vector<Control*> cooldown_overlays, auto_borders;
  Button* upgrade_button = nullptr;
  Label* upgrade_status = nullptr;
  Control* upgrade_pulse = nullptr;
  Panel* stat_choice_panel = nullptr;
  std::vector<Button*> stat_choice_buttons;

  // ---- bag and shop of the run ----
  Button* inventory_button = nullptr;
  std::map<std::string, Label*> currency_labels;
  std::vector<Button*> bag_slots, shop_buttons;
  std::vector<PictureArea*> bag_card_art, shop_icons;
  std::vector<Label*> bag_values, shop_names, shop_prices;
  Control* shop_reroll_ring = nullptr;
  Button* shop_reroll_button = nullptr;
  Label *shop_reroll_cost_label = nullptr, *shop_countdown_label = nullptr;
  Control *buff_bar = nullptr, *run_income_popups = nullptr, *perk_hud = nullptr;

  // ---- field cards ----
  Control *card_strip = nullptr, *card_slot_row = nullptr;
  Scroll* card_strip_scroll = nullptr;
  Button* choose_card_button = nullptr;
  Panel* card_draw_panel = nullptr;
  Button *card_draw_refresh_button = nullptr, *card_draw_cancel_button = nullptr, *card_draw_hide_button = nullptr;
  std::vector<Button*> card_draw_offer_buttons;

  // ---- choosing a defender ----
  Button *select_back_button = nullptr, *selection_deploy_button = nullptr;
  std::vector<std::string> defender_wheel_ids;
  double defender_wheel_pos = 0;
  int defender_wheel_target = 0;
  std::string defender_stat_filter;
  Control *selected_card_border = nullptr, *selected_card_details = nullptr;

  bool upgrade_highlighted = false;
  std::array<bool, 3> auto_skills{};        // which skills cast themselves
  int skill_tap_index = -1;                 // a second tap soon after the first switches that
  int64_t skill_tap_ms = 0;
};
