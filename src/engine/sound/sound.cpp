#include "engine/sound/sound.h"
#include <SDL.h>
#include <cmath>
#include "base/journal.h"
#include "base/module_state.h"
#include "base/must.h"
#include "engine/sound/clip.h"
#include "engine/system/platform.h"
#include "engine/system/sdl_window.h"

struct Bus::Inside {
  std::shared_ptr<mixer::Bus> bus;
  double decibels = 0;
};

namespace {

constexpr const char* MASTER = "Master";
constexpr double SOON = 1, SELDOM = 30;  // seconds until a lost device is asked for again: soon at first, then less often

struct State {
  std::shared_ptr<mixer::Mixer> mixer = std::make_shared<mixer::Mixer>();  // voices hold it too
  std::vector<std::unique_ptr<Bus>> buses;
  SDL_AudioDeviceID device = 0;
  std::string awaited;             // the driver that has no device: none is plugged in, or it went away while it played
  int outputs = 0;                 // that this driver knows of
  bool had_one = false;            // then its sound server may have been restarted, of which it knows nothing
  double pause = 0, until_next = 0;  // between the tries to have it back

  State() = default;
  State& operator=(State&& other) noexcept {
    close();
    mixer = std::move(other.mixer);
    buses = std::move(other.buses);
    return *this;
  }
  ~State() { close(); }
  void close() {
    close_device();
    awaited.clear();
    if (SDL_WasInit(SDL_INIT_AUDIO)) SDL_QuitSubSystem(SDL_INIT_AUDIO);
  }
  void close_device() {
    if (device) SDL_CloseAudioDevice(device);  // waits until it asks no more
    device = 0;
  }
};
ModuleState<State> state;

float factor(double decibels) { return float(std::pow(10.0, decibels / 20)); }

void more(void* mixer, Uint8* bytes, int length) {
  auto& all = *static_cast<mixer::Mixer*>(mixer);
  std::lock_guard guard(all.lock);
  all.mix(reinterpret_cast<float*>(bytes), size_t(length) / sizeof(float) / 2);
}

Bus* find_bus(std::string_view name) {
  for (auto& bus : state->buses) if (bus->name() == name) return bus.get();
  return nullptr;
}

}  // namespace

// ---- buses ----

Bus& Bus::named(std::string_view name) {
  if (Bus* known = find_bus(name)) return *known;
  auto made = std::make_unique<Bus>();
  made->inside_ = std::make_shared<Inside>();
  auto bus = made->inside_->bus = std::make_shared<mixer::Bus>();
  bus->name = name;
  if (name != MASTER) bus->to = named(MASTER).inside_->bus;
  Bus& answer = *state->buses.emplace_back(std::move(made));
  std::lock_guard guard(state->mixer->lock);
  state->mixer->buses.push_back(std::move(bus));
  state->mixer->sort_buses();
  return answer;
}

bool Bus::exists(std::string_view name) { return name == MASTER || find_bus(name); }
const std::string& Bus::name() const { return inside_->bus->name; }

void Bus::send_to(std::string_view name) {
  auto to = named(name).inside_->bus;
  for (const mixer::Bus* b = to.get(); b; b = b->to.get()) if (!must(b != inside_->bus.get(), "a bus does not send into itself")) return;
  std::lock_guard guard(state->mixer->lock);
  inside_->bus->to = std::move(to);
  state->mixer->sort_buses();
}

const std::string& Bus::sends_to() const {
  static const std::string none;
  return inside_->bus->to ? inside_->bus->to->name : none;
}

void Bus::set_level(double decibels) {
  std::lock_guard guard(state->mixer->lock);
  inside_->decibels = decibels;
  inside_->bus->level = factor(decibels);
}
double Bus::level() const { return inside_->decibels; }

void Bus::set_muted(bool muted) {
  std::lock_guard guard(state->mixer->lock);
  inside_->bus->muted = muted;
}
bool Bus::muted() const { return inside_->bus->muted; }

void Bus::set_limiter(double ceiling_decibels) {
  std::lock_guard guard(state->mixer->lock);
  inside_->bus->ceiling = factor(ceiling_decibels);
}

// ---- voices ----

struct Voice::Inside {
  std::shared_ptr<mixer::Mixer> mixer = state->mixer;
  std::shared_ptr<mixer::Bus> bus;
  std::shared_ptr<mixer::Playing> playing;  // the last thing played, also when it has ended
  Clip clip;
  float level = 1, pitch = 1;
  bool loop = false;

  template <class F> void change(F&& change) {
    std::lock_guard guard(mixer->lock);
    if (playing) change(*playing);
  }
};

Voice::Voice(std::string_view bus) : inside_(std::make_unique<Inside>()) { inside_->bus = Bus::named(bus).inside_->bus; }
Voice::~Voice() { if (inside_) stop(); }
Voice::Voice(Voice&&) noexcept = default;

void Voice::play(const Clip& clip, double from_second) {
  stop();
  inside_->clip = clip;
  inside_->playing.reset();
  if (!clip) return;
  const Clip::Source& source = *clip.source_;
  auto now = std::make_shared<mixer::Playing>();
  now->reader = clips::reader(clip.source_);
  now->bus = inside_->bus;
  now->frames = source.frames, now->rate = source.rate;
  now->level = inside_->level, now->pitch = inside_->pitch, now->loop = inside_->loop;
  now->at = std::clamp(std::floor(from_second * source.rate), 0.0, double(source.frames));
  if (now->at > 0) now->reader->seek(size_t(now->at));
  inside_->playing = now;
  std::lock_guard guard(inside_->mixer->lock);
  inside_->mixer->playing.push_back(std::move(now));
}

void Voice::stop() { inside_->change([](mixer::Playing& p) { p.stopping = true; }); }  // it fades within a block

bool Voice::playing() const {
  std::lock_guard guard(inside_->mixer->lock);
  return inside_->playing && !inside_->playing->over && !inside_->playing->stopping;
}
double Voice::at() const {
  std::lock_guard guard(inside_->mixer->lock);
  return inside_->playing ? inside_->playing->at / inside_->playing->rate : 0;
}
void Voice::set_bus(std::string_view bus) { inside_->bus = Bus::named(bus).inside_->bus; }
void Voice::set_loop(bool loop) { inside_->loop = loop, inside_->change([=](mixer::Playing& p) { p.loop = loop; }); }
void Voice::set_level(double decibels) { inside_->level = factor(decibels), inside_->change([this](mixer::Playing& p) { p.level = inside_->level; }); }
void Voice::set_pitch(double factor) {
  inside_->pitch = float(std::clamp(factor, 0.01, 16.0));
  inside_->change([this](mixer::Playing& p) { p.pitch = inside_->pitch; });
}
const Clip& Voice::clip() const { return inside_->clip; }

// ---- the device ----

namespace {

void open_device() {
  SDL_AudioSpec wish{};
  wish.freq = mixer::RATE, wish.format = AUDIO_F32SYS, wish.channels = 2;
  wish.samples = Uint16(platform::frames_of_sound());
  wish.callback = more, wish.userdata = state->mixer.get();
  state->device = SDL_OpenAudioDevice(nullptr, 0, &wish, nullptr, 0);
  if (state->device) SDL_PauseAudioDevice(state->device, 0);
}

void wait_for_device() {
  state->had_one = state->device;
  state->close_device();
  state->awaited = SDL_GetCurrentAudioDriver();
  state->outputs = SDL_GetNumAudioDevices(0);
  state->pause = state->until_next = SOON;
}

// Only from the driver that it had: another one might take the loudspeakers for itself before the sound server is back.
void ask_again(double seconds) {
  const int known = std::exchange(state->outputs, SDL_GetNumAudioDevices(0));
  const bool plugged_in = state->outputs > known;
  state->had_one |= plugged_in;
  state->until_next -= seconds;
  if (!plugged_in && (!state->had_one || state->until_next > 0)) return;
  if (plugged_in || SDL_AudioInit(state->awaited.c_str()) == 0) open_device();
  if (state->device) state->awaited.clear();
  state->pause = state->until_next = std::min(state->pause * 2, SELDOM);
}

}  // namespace

void sound::open(bool silent) {
  close();
  if (silent || !platform::begin_sound()) return;
  open_device();
  if (state->device) return;
  journal::say("No sound: " + std::string(SDL_GetError()));
  wait_for_device();
}

void sound::update(double seconds) {
  if (state->device && SDL_GetAudioDeviceStatus(state->device) == SDL_AUDIO_STOPPED) {
    journal::say("The sound device went away");
    wait_for_device();
  }
  if (!state->awaited.empty()) ask_again(seconds);
  state->mixer->silent = sdl_window::is_open() && !sdl_window::in_sight();
  if (state->device) return;  // it asks for what it needs
  std::lock_guard guard(state->mixer->lock);
  state->mixer->skip(seconds);
}

void sound::close() { state->close(); }
mixer::Mixer& mixer::current() { return *state->mixer; }
double sound::from_share(double share) { return 20 * std::log10(std::max(share, 0.0001)); }
