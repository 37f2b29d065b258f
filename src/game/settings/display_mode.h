// How the game stands on the screen: in a window, over the whole screen, or as a window without a frame that covers it.
// The entry scene sets it up before anything shows, the settings whenever the player changes it.
#pragma once
#include <array>
#include "base/settings_file.h"

struct Resolution {
  int width = 1920, height = 1080;
  bool operator==(const Resolution&) const = default;
};

struct DisplayMode {
  static constexpr std::array<Resolution, 5> RESOLUTIONS = {{{1280, 720}, {1600, 900}, {1920, 1080}, {2560, 1440}, {3840, 2160}}};

  bool fullscreen = false, borderless = false;
  Resolution resolution;

  void apply() const;
  static bool resolution_counts();  // not in a phone's browser: all of them are larger than its screen
  // As it was saved; what is missing or makes no sense is as at the first start.
  static DisplayMode read(const SettingsFile& file);
};
