// A window in memory, and what frames cost in it: the game's own work, without the time that OpenGL needs.
#pragma once
#include <GLES3/gl3.h>
#include <benchmark/benchmark.h>
#include <algorithm>
#include <functional>
#include <memory>
#include <vector>
#include "base/clocks.h"
#include "base/edition.h"
#include "engine/app.h"
#include "engine/system/sdl_window.h"

class MeasuredWindow {
 public:
  static constexpr double STEP = 1.0 / 60;
  using Work = std::function<void()>;

  explicit MeasuredWindow(benchmark::State& state, Vec2 size = {1280, 720}) : size_(size) {
    if (sdl_window::open(sdl_window::Place::MEMORY, "", size)) renderer = std::make_unique<Renderer>();
    else state.SkipWithError("no OpenGL here");
    // Without a graphics card the driver would fill pixels on the game's own cores, and each frame begin with cold caches.
    if (renderer) glEnable(GL_RASTERIZER_DISCARD);
  }
  ~MeasuredWindow() {
    renderer.reset();
    sdl_window::close();
  }
  MeasuredWindow(const MeasuredWindow&) = delete;

  Tree tree;
  std::unique_ptr<Renderer> renderer;  // none where nothing can be drawn

  struct Costs {
    double work = 0, advance = 0, draw = 0;  // seconds
    double all() const { return work + advance + draw; }
  };
  // Plays a frame. `work` is what the game does in it beside its tree, such as a step of the battle.
  Costs frame(const Work& work = [] {}) {
    const double begun = clocks::worked();
    work();
    const double worked = clocks::worked();
    tree.advance(STEP);
    const double advanced = clocks::worked();
    renderer->draw(tree, size_);
    return {worked - begun, advanced - worked, renderer->costs().own_ms / 1000};
  }

  // The frames of a benchmark. What happens in `before` is not measured.
  void measure(benchmark::State& state, const Work& before = [] {}, const Work& work = [] {}) {
    std::vector<double> all, works, advances, draws;  // milliseconds
    for (auto _ : state) {
      before();
      const Costs costs = frame(work);
      state.SetIterationTime(costs.all());
      all.push_back(costs.all() * 1000), works.push_back(costs.work * 1000), advances.push_back(costs.advance * 1000), draws.push_back(costs.draw * 1000);
    }
    state.counters["work"] = at(works, 0.5);
    state.counters["advance"] = at(advances, 0.5);
    state.counters["draw"] = at(draws, 0.5);
    state.counters["median"] = at(all, 0.5);
    state.counters["slow"] = at(all, 0.95);
    state.counters["worst"] = at(all, 1);
    state.counters["draw_calls"] = renderer->costs().draw_calls;
    state.counters["quads"] = renderer->costs().vertices / 4;
  }

 private:
  static double at(std::vector<double>& times, double share) {
    std::sort(times.begin(), times.end());
    return times[size_t(double(times.size() - 1) * share)];
  }

  const Vec2 size_;
};

// While it lives, pictures come with the frames, however fast those are played.
struct PicturesAtOnce {
  PicturesAtOnce() { edition().threads = false; }
  ~PicturesAtOnce() { edition().threads = true; }
};

// BENCHMARK(page_rest)->Apply(frames<500>);
template <int COUNT> void frames(benchmark::internal::Benchmark* bench) { bench->UseManualTime()->Unit(benchmark::kMillisecond)->Iterations(COUNT); }
