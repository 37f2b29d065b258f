#include "engine/sound/clip.h"
#include <SDL.h>
#include <cstring>
#include <map>
#include <vorbis/vorbisfile.h>
#include "base/journal.h"
#include "base/module_state.h"
#include "base/package.h"

namespace {

using Source = Clip::Source;

// ---- WAV: small, kept as samples ----

bool read_wav(Source& clip, const std::string& bytes) {
  SDL_AudioSpec spec;
  Uint8* data = nullptr;
  Uint32 length = 0;
  if (!SDL_LoadWAV_RW(SDL_RWFromConstMem(bytes.data(), int(bytes.size())), 1, &spec, &data, &length)) return false;
  clip.rate = spec.freq;
  clip.channels = spec.channels == 1 ? 1 : 2;
  SDL_AudioCVT change;
  int needed = SDL_BuildAudioCVT(&change, spec.format, spec.channels, spec.freq, AUDIO_S16SYS, Uint8(clip.channels), spec.freq);
  std::vector<Uint8> work(data, data + length);
  SDL_FreeWAV(data);
  if (needed < 0 || clip.rate <= 0) return false;
  if (needed > 0) {
    work.resize(size_t(length) * size_t(change.len_mult));
    change.buf = work.data();
    change.len = int(length);
    if (SDL_ConvertAudio(&change) != 0) return false;
    work.resize(size_t(change.len_cvt));
  }
  clip.frames = work.size() / 2 / size_t(clip.channels);
  clip.samples.resize(clip.frames * size_t(clip.channels));
  std::memcpy(clip.samples.data(), work.data(), clip.samples.size() * 2);
  return true;
}

class WavReader : public mixer::Reader {
 public:
  explicit WavReader(std::shared_ptr<Source> clip) : clip_(std::move(clip)) {}
  size_t read(float* out, size_t frames) override {
    frames = std::min(frames, clip_->frames - at_);
    size_t channels = size_t(clip_->channels);
    const int16_t* from = clip_->samples.data() + at_ * channels;
    for (size_t i = 0; i < frames; i++, from += channels) out[i * 2] = float(from[0]) / 32768, out[i * 2 + 1] = float(from[channels - 1]) / 32768;
    at_ += frames;
    return frames;
  }
  void seek(size_t frame) override { at_ = std::min(frame, clip_->frames); }

 private:
  std::shared_ptr<Source> clip_;
  size_t at_ = 0;
};

// ---- OGG: long, unpacked while it plays ----

class OggReader : public mixer::Reader {
 public:
  explicit OggReader(std::shared_ptr<Source> clip) : clip_(std::move(clip)) {
    static const ov_callbacks FROM_MEMORY = {take, jump, nullptr, tell};
    good_ = ov_open_callbacks(this, &file_, nullptr, 0, FROM_MEMORY) == 0;
  }
  ~OggReader() override { if (good_) ov_clear(&file_); }
  OggReader(const OggReader&) = delete;

  bool describe(Source& clip) {
    const vorbis_info* info = good_ ? ov_info(&file_, -1) : nullptr;
    ogg_int64_t frames = good_ ? ov_pcm_total(&file_, -1) : 0;
    if (!info || frames <= 0) return false;
    clip.rate = int(info->rate), clip.channels = info->channels, clip.frames = size_t(frames);
    return true;
  }
  size_t read(float* out, size_t frames) override {
    size_t done = 0;
    while (good_ && done < frames) {
      float** sides = nullptr;
      int part = 0;
      long got = ov_read_float(&file_, &sides, int(frames - done), &part);
      if (got == OV_HOLE) continue;  // a damaged stretch is left out
      if (got <= 0) break;
      const float *left = sides[0], *right = sides[clip_->channels > 1 ? 1 : 0];
      for (long i = 0; i < got; i++, done++) out[done * 2] = left[i], out[done * 2 + 1] = right[i];
    }
    return done;
  }
  void seek(size_t frame) override { if (good_) ov_pcm_seek(&file_, ogg_int64_t(frame)); }

 private:
  static size_t take(void* to, size_t size, size_t count, void* self) {
    auto& reader = *static_cast<OggReader*>(self);
    size_t bytes = std::min(size * count, reader.clip_->packed.size() - reader.at_);
    std::memcpy(to, reader.clip_->packed.data() + reader.at_, bytes);
    reader.at_ += bytes;
    return size ? bytes / size : 0;
  }
  static int jump(void* self, ogg_int64_t by, int from) {
    auto& reader = *static_cast<OggReader*>(self);
    ogg_int64_t all = ogg_int64_t(reader.clip_->packed.size()), to = by + (from == SEEK_CUR ? ogg_int64_t(reader.at_) : from == SEEK_END ? all : 0);
    if (to < 0 || to > all) return -1;
    reader.at_ = size_t(to);
    return 0;
  }
  static long tell(void* self) { return long(static_cast<OggReader*>(self)->at_); }

  std::shared_ptr<Source> clip_;
  OggVorbis_File file_{};
  size_t at_ = 0;
  bool good_ = false;
};

ModuleState<std::map<std::string, std::weak_ptr<Source>, std::less<>>> loaded;

}  // namespace

std::unique_ptr<mixer::Reader> clips::reader(std::shared_ptr<Source> clip) {
  if (clip->packed.empty()) return std::make_unique<WavReader>(std::move(clip));
  return std::make_unique<OggReader>(std::move(clip));
}

Clip Clip::load(std::string_view path) {
  Clip clip;
  auto known = loaded->find(path);
  if (known != loaded->end()) clip.source_ = known->second.lock();
  if (clip.source_) return clip;
  auto bytes = package::read(path);
  return bytes ? load(path, std::move(*bytes)) : clip;
}

Clip Clip::load(std::string_view path, std::string bytes) {
  Clip clip;
  auto source = std::make_shared<Source>();
  source->path = path;
  bool ogg = bytes.compare(0, 4, "OggS") == 0, good;
  if (ogg) {
    source->packed = std::move(bytes);
    good = OggReader(source).describe(*source);
  } else {
    good = read_wav(*source, bytes);
  }
  if (!good) {
    journal::warn("This sound is damaged: " + source->path);
    return clip;
  }
  loaded->insert_or_assign(source->path, source);
  clip.source_ = std::move(source);
  return clip;
}

double Clip::seconds() const { return source_ ? double(source_->frames) / source_->rate : 0; }
