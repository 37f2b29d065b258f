#include "engine/canvas/picture_reader.h"
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>
#include "engine/canvas/unpacking.h"

namespace picture_reader {
namespace {

// Threads that read and decode. They know nothing but paths and pixels.
class Loaders {
 public:
  ~Loaders() {
    {
      std::lock_guard lock(mutex_);
      ending_ = true;
    }
    wake_.notify_all();
    for (std::thread& thread : threads_) thread.join();
  }

  void ask(Wanted picture, bool first) {
    {
      std::lock_guard lock(mutex_);
      (first ? wanted_now_ : asked_).push_back(std::move(picture));
    }
    if (threads_.size() < 3) threads_.emplace_back([this] { work(); });
    wake_.notify_one();
  }

  std::vector<Done> take() {
    std::lock_guard lock(mutex_);
    return std::exchange(done_, {});
  }

 private:
  void work() {
    std::unique_lock lock(mutex_);
    while (true) {
      wake_.wait(lock, [this] { return ending_ || !asked_.empty() || !wanted_now_.empty(); });
      if (ending_) return;
      auto& line = wanted_now_.empty() ? asked_ : wanted_now_;
      Wanted picture = std::move(line.front());
      line.pop_front();
      lock.unlock();
      auto image = picture.bytes ? unpacking::read(*picture.bytes, picture.most) : Image::load(picture.name);
      lock.lock();
      done_.emplace_back(std::move(picture.name), std::move(image));
    }
  }

  std::mutex mutex_;
  std::condition_variable wake_;
  std::deque<Wanted> asked_, wanted_now_;
  std::vector<Done> done_;
  std::vector<std::thread> threads_;
  bool ending_ = false;
};
Loaders& loaders() {
  static Loaders all;
  return all;
}

}  // namespace

void ask(Wanted picture) { loaders().ask(std::move(picture), false); }
void ask_first(Wanted picture) { loaders().ask(std::move(picture), true); }
std::vector<Done> take() { return loaders().take(); }

}  // namespace picture_reader
