#include "evening/device.h"
#include <cstdlib>
#include "base/clocks.h"
#include "base/edition.h"
#include "base/module_state.h"
#include "base/random.h"
#include "engine/system/machine.h"
#include "game/hub/game.h"
#include "game/start/entry_scene.h"
#include "game/start/startup_loading.h"

Device::~Device() { quit(); }

void Device::start() {
  quit();
  AnyModuleState::reset_all();              // nothing of the last start is left but what is on the disk
  edition().threads = false;                // pictures come with the frames, however fast those are played
  edition().developer = false;
  edition().signs_in = server;
  if (server) ::setenv("ZOMBIE_ONLINE_URL", server->wire.url().c_str(), 1);
  loose_random().seed(++starts_);
  began_ = clocks::running();
  machine::pretend().on = true;
  machine::pretend().locale = language_ == "th" ? "th_TH" : "en_US";
  ::setenv("LANG", (machine::pretend().locale + ".UTF-8").c_str(), 1);  // from which the server guesses the country
  stage_ = std::make_unique<Stage>();
  hand.sit_before(*stage_);
  stage_->tree().change_scene([]() -> Own<Item> { return make<EntryScene>(); });
  hand.wait(0.1);
  hand.wait_until([this] { return game() && !stage_->tree().root().find_kind<StartupLoading>(); }, 60);
}

void Device::quit() {
  if (stage_) played_ = played();
  stage_.reset();
  ::unsetenv("ZOMBIE_ONLINE_URL");
}

double Device::played() const { return played_ + (stage_ ? clocks::running() - began_ : 0); }
Game* Device::game() const { return dynamic_cast<Game*>(stage_->tree().scene()); }
