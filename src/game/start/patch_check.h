// Looks for the newest content patch before the game loads, on Windows and Android; elsewhere it ends at once.
//
// A patch is a pack of files that lie over the game's own. It is used only when its digest is the one that the game's
// download site names, and only with the installation that it was made for. Whatever goes wrong, the player can play.
// Where the check is the scene itself, the entry scene follows it.
#pragma once
#include "engine/net/http.h"
#include "game/start/window_sheet.h"

class Bar;
class Label;
class Row;

class PatchCheck : public WindowSheet {
 public:
  static constexpr int LAYER = 121;
  PatchCheck() : WindowSheet(LAYER) {}

  // Set before it is added.
  std::string latest_url;      // where the newest patch is announced; empty: this system's own address
  bool force = false;          // also where it would not run
  double min_seconds = 0;      // once it is built, it is seen at least until then

  Signal<> patched;            // a patch, if any, lies over the files now
  Signal<> finished;

 protected:
  void enter() override;
  void update(double seconds) override;

 private:
  struct Pack { std::string build, path, digest; explicit operator bool() const { return !path.empty(); } };
  struct Choice { const char* caption; Action action; };

  Task run();
  TaskOf<Value> ask_for_latest();
  TaskOf<bool> has_digest(std::string path, std::string digest);
  TaskOf<bool> download(std::string url, Pack pack, int64_t size, std::string digest);
  Pack stored_pack() const;
  void keep(const Pack& pack) const;           // the only one from now on
  void mount(const Pack& pack) const;
  Task play_with(Pack stored);                 // or without it, when it is not as it came
  void offer_retry(const Pack& stored);
  void need_new_download();
  Task finish();

  void build();
  std::string words(std::string_view english) const;
  void reveal();
  void say(const char* english, double bar = 0);
  void choose(std::vector<Choice> choices);
  void tick();

  double started_ = 0;
  bool built_ = false, over_ = false, thai_ = false;
  http::Transfer request_;
  bool downloading_ = false;
  int64_t size_ = 0;                           // of the download, as announced
  std::string file_;                           // its name, for the player
  struct { int64_t bytes = 0, at = 0; double rate = 0; } speed_;
  Label *status_ = nullptr, *detail_ = nullptr, *percent_ = nullptr, *version_ = nullptr, *meta_ = nullptr;
  Bar* bar_ = nullptr;
  Row* buttons_ = nullptr;
};
