// PulseAudio without a single output names none, and SDL copies that name without looking: who unplugs their only loudspeaker
// would end the game. SDL's own question to the server therefore passes through here, because the linker finds this function
// before the library's. Whatever the server leaves out is an empty text then.
#include <SDL.h>
#include <dlfcn.h>
#include <cstdlib>
#include <memory>
#include <string_view>
#include "engine/system/platform.h"
#if __has_include(<pulse/introspect.h>)
#include <pulse/introspect.h>

namespace {

struct Question {
  pa_server_info_cb_t answer;
  void* data;
};

void answered(pa_context* context, const pa_server_info* info, void* question) {
  const std::unique_ptr<Question> asked(static_cast<Question*>(question));
  pa_server_info whole = info ? *info : pa_server_info{};  // none: the connection broke
  if (!whole.default_sink_name) whole.default_sink_name = "";
  if (!whole.default_source_name) whole.default_source_name = "";
  asked->answer(context, &whole, asked->data);
}

}  // namespace

extern "C" pa_operation* pa_context_get_server_info(pa_context* context, pa_server_info_cb_t answer, void* data) {
  static const auto ask = reinterpret_cast<decltype(&pa_context_get_server_info)>(::dlsym(RTLD_NEXT, "pa_context_get_server_info"));
  auto question = std::make_unique<Question>(Question{answer, data});
  pa_operation* const asked = ask(context, answered, question.get());
  if (asked) question.release();  // it is answered later
  return asked;
}
#endif

// SDL lets PulseAudio keep no more than one piece, and brings the next when that is nearly over: on a busy machine each delay is a click.
// With small pieces and some more of them kept, a press waits as long, and ten times as many delays pass unheard.
bool platform::begin_sound() {
  ::setenv("PULSE_LATENCY_MSEC", "30", 0);
  return SDL_InitSubSystem(SDL_INIT_AUDIO) == 0;
}

int platform::frames_of_sound() {
  const bool keeps_some = SDL_GetCurrentAudioDriver() == std::string_view("pulseaudio");
  return keeps_some ? 480 : 960;  // 10 ms besides those 30; two pieces of 20 ms
}
