// The greenhouse by day and by night with every bed ripe, which is when most moves there. "whole" is what a frame takes of all
// cores with OpenGL's own work: on a machine without a graphics card that is nearly all of it.
#include <SDL_video.h>
#include <benchmark/benchmark.h>
#include <ctime>
#include "base/clocks.h"
#include "engine/app.h"
#include "engine/system/sdl_window.h"
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/lobby/camp.h"
#include "game/rules/farm_rules.h"
#include "game/rules/player_profile.h"
#include "measured_window.h"

namespace {

constexpr Vec2 SIZE{1280, 720};
constexpr double MIDNIGHT = 1'789'923'600;  // in the game's zone

double now_ms(clockid_t clock) {
  timespec time;
  clock_gettime(clock, &time);
  return 1e3 * double(time.tv_sec) + 1e-6 * double(time.tv_nsec);
}

void fill_beds(Value& state) {
  farm_rules::initialize(state);
  state.set("farm", "unlocked", farm_rules::PLOTS);
  const Value crops = farm_rules::config()["crops"];
  for (int plot = 0; plot < farm_rules::PLOTS; plot++) state.set("farm", "plots", plot, dict_of("crop", crops.name_at(size_t(plot) % crops.size()), "watered", farm_rules::STAGES, "started", 0.0));
}

void garden(benchmark::State& state, double hour, bool open) {
  clocks::drive(MIDNIGHT + hour * 3600);
  const PicturesAtOnce at_once;
  if (!sdl_window::open(sdl_window::Place::MEMORY, "", SIZE)) return state.SkipWithError("no OpenGL here");
  {
    const auto finish = reinterpret_cast<void (*)()>(SDL_GL_GetProcAddress("glFinish"));
    Tree tree;
    Renderer renderer;
    Game& game = tree.root().add<Game>();
    fill_beds(game.profile->state);
    camp::open(game);
    if (open) places::open(game, "garden");
    double whole = 0, frames = 0, drawn = 0;
    auto frame = [&] {
      clocks::advance(1.0 / 60);
      const double began = now_ms(CLOCK_PROCESS_CPUTIME_ID), own = now_ms(CLOCK_THREAD_CPUTIME_ID);
      tree.advance(1.0 / 60);
      const double advanced = now_ms(CLOCK_THREAD_CPUTIME_ID) - own;
      renderer.draw(tree, SIZE);
      finish();
      whole += now_ms(CLOCK_PROCESS_CPUTIME_ID) - began;
      drawn += !renderer.costs().resting;
      frames++;
      return (advanced + renderer.costs().own_ms) / 1000;
    };
    for (int i = 0; i < 90; i++) frame();
    whole = frames = drawn = 0;
    for (auto _ : state) state.SetIterationTime(frame());
    state.counters["whole"] = whole / frames;
    state.counters["drawn"] = drawn / frames;
  }
  sdl_window::close();
  clocks::release();
}

BENCHMARK_CAPTURE(garden, noon, 10, true)->UseManualTime()->Unit(benchmark::kMillisecond)->Iterations(200);
BENCHMARK_CAPTURE(garden, night, 22, true)->UseManualTime()->Unit(benchmark::kMillisecond)->Iterations(200);
BENCHMARK_CAPTURE(garden, camp_at_night, 22, false)->UseManualTime()->Unit(benchmark::kMillisecond)->Iterations(200);

}  // namespace
