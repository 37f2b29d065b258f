#include "game/look/ui_theme.h"
#include "base/module_state.h"
#include "base/text.h"
#include "engine/controls/label.h"
#include "game/look/pages.h"

namespace ui_theme {
namespace {

using warm_glass::Palette;

struct Tone {
  std::string_view id;
  const char *english, *thai;
  Color sel, pri, pri_ink, ok, ok_ink;
  struct { Color glass, inner, rim, text, muted, sec; } dark;
  struct { Color glass, text, muted, sec; } light;  // honey has none: its light theme is the built-in palette
};

constexpr Tone TONES[] = {
    {"honey", "Midnight Honey", "น้ำผึ้งยามค่ำ", rgb(0xf6e3b0), rgb(0xf2d29a), rgb(0x4a3b22), rgb(0xa9d8b0), rgb(0x24452c),
     {rgb(0x2b2722), rgb(0x1a1714), rgb(0xf3e6c8), rgb(0xf4eee3), rgb(0xb5ac9e), rgb(0x4a433a)}, {}},
    {"lavender", "Lavender Dusk", "ลาเวนเดอร์สนธยา", rgb(0xf6cadb), rgb(0xc6b4f2), rgb(0x2f2748), rgb(0xa7dfc8), rgb(0x1f4536),
     {rgb(0x29253a), rgb(0x16131f), rgb(0xd9ccf5), rgb(0xf1edfa), rgb(0xada6c4), rgb(0x4a4462)}, {rgb(0xf1eef8), rgb(0x3b3650), rgb(0x7c7891), rgb(0xece8f6)}},
    {"mint", "Mint Soda", "มิ้นต์โซดา", rgb(0xffcbb6), rgb(0xa3e0da), rgb(0x1d403d), rgb(0xbce3a0), rgb(0x2e4a1e),
     {rgb(0x1e2b2b), rgb(0x111a1a), rgb(0xbfede0), rgb(0xeaf6f2), rgb(0x9db8b1), rgb(0x3b5258)}, {rgb(0xeef6f3), rgb(0x2f4542), rgb(0x6f8783), rgb(0xe3f2f6)}},
    {"sakura", "Sakura Peach", "ซากุระพีช", rgb(0xfbe3b8), rgb(0xf4b6c5), rgb(0x4a2530), rgb(0xb9ddb2), rgb(0x2a4626),
     {rgb(0x33272b), rgb(0x1d1517), rgb(0xf6d3da), rgb(0xfbeff1), rgb(0xc2a9af), rgb(0x55444a)}, {rgb(0xfaf1f0), rgb(0x4a3a3e), rgb(0x8c787c), rgb(0xf7eadf)}},
    {"sky", "Cotton Sky", "ฟ้าฝ้าย", rgb(0xf5e7a3), rgb(0xa9cbf3), rgb(0x1f3350), rgb(0xa8ddbe), rgb(0x1f4532),
     {rgb(0x1c2433), rgb(0x0f1420), rgb(0xc9daf2), rgb(0xeef3fa), rgb(0xa1aec2), rgb(0x3d4a5e)}, {rgb(0xeef2f7), rgb(0x33404f), rgb(0x748093), rgb(0xe6ebf2)}},
};

struct State {
  std::string current{DEFAULT};
  State() { warm_glass::palette = Palette(); }
};
ModuleState<State> state;

const Tone& tone_of(std::string_view id) {
  for (const Tone& tone : TONES) if (text::begins(id, tone.id)) return tone;
  return TONES[0];
}

void accents(Palette& p, const Tone& t) {
  p.PRIMARY = t.pri;
  p.PRIMARY_INK = t.pri_ink;
  p.SUCCESS = t.ok;
  p.SUCCESS_INK = t.ok_ink;
  if (t.id == "honey") return;  // its other accents are the built-in ones
  p.PRIMARY_HOVER = t.pri.lighter(0.3);
  p.PRIMARY_PRESSED = t.pri.darker(0.06);
  p.PRIMARY_RIM = t.pri.lighter(0.7);
  p.SUCCESS_HOVER = t.ok.lighter(0.3);
  p.SUCCESS_PRESSED = t.ok.darker(0.06);
  p.SUCCESS_RIM = t.ok.darker(0.12);
  p.SUCCESS_LIGHT_RIM = t.ok.lighter(0.7);
  p.CLAIM = t.ok.alpha(0.85);
  p.CLAIM_HOVER = t.ok.lighter(0.3).alpha(0.9);
}

void texts(Palette& p, Color ink, Color muted) {
  p.INK = p.GAME_INK = ink;
  p.MUTED = muted;
  p.GAME_MUTED = ink.mix(muted, 0.75);
}

void dark_glass(Palette& p, const Tone& t) {
  const auto& m = t.dark;
  texts(p, m.text, m.muted);
  p.DARK = true;
  p.BORDER = m.rim.alpha(0.42);
  p.NORMAL = m.sec.alpha(0.88);
  p.HOVER = m.sec.mix(t.pri, 0.25).alpha(0.94);
  p.SELECTED = m.sec.mix(t.sel, 0.32).alpha(0.94);
  if (t.id != "honey") p.SELECTED_RIM = t.sel.alpha(0.85);
  p.PRESSED = m.sec.darker(0.18).alpha(0.92);
  p.DISABLED = m.sec.darker(0.3).alpha(0.5);
  p.PANEL = m.glass.alpha(0.74);
  p.BACKDROP = m.glass;
  p.PAPER = m.sec;
  p.RIM = t.sel.alpha(0.75);
  p.HOVER_SHADOW = BLACK.alpha(0.28);
  p.GLASS_CLEAR = m.inner.alpha(0.4);
  p.TRACK = WHITE.alpha(0.14);
}

void light_glass(Palette& p, const Tone& t) {
  const auto& m = t.light;
  Color backdrop = m.glass.lighter(0.3);
  texts(p, m.text, m.muted);
  p.NORMAL = m.sec.lighter(0.25).alpha(0.72);
  p.HOVER = t.pri.mix(t.sel, 0.5).alpha(0.72);
  p.SELECTED = t.sel.lighter(0.4).alpha(0.88);
  p.SELECTED_RIM = t.sel.darker(0.22);
  p.PRESSED = m.sec.darker(0.05).alpha(0.86);
  p.DISABLED = m.sec.mix({0.9, 0.9, 0.9}, 0.5).alpha(0.46);
  p.PANEL = backdrop.alpha(0.9);
  p.BACKDROP = backdrop;
  p.PAPER = m.sec.lighter(0.5);
  p.HOVER_SHADOW = t.pri.darker(0.5).alpha(0.16);
  p.GLASS_CLEAR = m.text.alpha(0.05);
  p.TRACK = m.text.alpha(0.16);
}

Palette palette_of(const Tone& tone, bool dark) {
  Palette palette;
  if (!dark && text::begins(DEFAULT, tone.id)) return palette;
  palette.TINTED = true;
  accents(palette, tone);
  if (dark) dark_glass(palette, tone);
  else light_glass(palette, tone);
  return palette;
}

}  // namespace

const std::string& current() { return state->current; }
bool is_dark() { return text::ends(current(), "_dark"); }
std::string_view tone() { return tone_of(current()).id; }

std::vector<Text> captions() {
  std::vector<Text> all;
  for (std::string_view id : IDS) {
    const Tone& tone = tone_of(id);
    const Text light = text::ends(id, "_dark") ? both("Dark", "มืด") : both("Light", "สว่าง");
    all.push_back(fill(exact("%s (%s)"), both(tone.english, tone.thai), light));
  }
  return all;
}

void apply(std::string_view id) {
  state->current = std::find(IDS.begin(), IDS.end(), id) != IDS.end() ? id : DEFAULT;
  warm_glass::palette = palette_of(tone_of(current()), is_dark());
}

Palette by_day() { return palette_of(tone_of(current()), false); }

void refresh(Pages& game) {
  Pages::sync_ui_theme();
  game.theme = warm_glass::theme();
  controls::restyle();
}

}  // namespace ui_theme
