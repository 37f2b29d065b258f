#include "game/start/patch_check.h"
#include <cmath>
#include <future>
#include "base/clocks.h"
#include "base/edition.h"
#include "base/hashes.h"
#include "base/journal.h"
#include "base/json.h"
#include "base/maths.h"
#include "base/package.h"
#include "base/settings_file.h"
#include "base/text.h"
#include "engine/controls/boxes.h"
#include "engine/controls/button.h"
#include "engine/controls/panel.h"
#include "engine/controls/range.h"
#include "engine/system/machine.h"
#include "game/look/signs.h"
#include "game/look/ui_fonts.h"
#include "game/online/server_address.h"
#include "game/start/entry_scene.h"
#include "game/start/links.h"

namespace {

constexpr double CHECK_SECONDS = 8, SHOW_AFTER = 1.3, TICK = 0.25, MEGABYTE = 1'048'576;
constexpr size_t LARGEST = 2'000'000'000;  // bytes of a patch: many times the whole game
constexpr Color INK = rgb(0x394247), MUTED = rgb(0x7a8388), FAINT = rgb(0xa9b0b4), FOOTER = rgb(0xc4cacd), SKY = rgb(0x8fbfe6);

std::string folder() { return files::user("patches"); }
std::string applied() { return folder() + "/applied.cfg"; }
bool android() { return edition().system == "Android"; }

// The installation that patches are made for.
std::string base_build() {
  const Value build = package::document("data/build.json");
  const Value& own = build[android() ? "android_base" : "base"];
  return own.is_text() ? own.text() : build["build"].text();
}

// The screen speaks the player's language before the game has its tables.
struct Words { const char *english, *thai; };
constexpr Words WORDS[] = {
    {"Checking for updates…", "กำลังตรวจสอบแพทช์"},
    {"Downloading update…", "กำลังดาวน์โหลดแพทช์"},
    {"Could not download the update.", "ดาวน์โหลดแพทช์ไม่สำเร็จ"},
    {"Retry", "ลองใหม่"},
    {"Play anyway", "เล่นต่อเลย"},
    {"A new version of the game is out. Download it from", "เกมมีเวอร์ชันใหม่แล้ว ดาวน์โหลดได้ที่"},
    {"Open website", "เปิดเว็บไซต์"},
    {"Version on this PC ", "เวอร์ชันในเครื่อง "},
    {"File ", "ไฟล์ "},
    {"%d s left", "เหลืออีก %d วินาที"},
    {"%d min left", "เหลืออีก %d นาที"},
};

bool is_digest(const std::string& digest) {
  return digest.size() == 64 && digest.find_first_not_of("0123456789abcdef") == std::string::npos;
}

}  // namespace

// ---- the check ----

void PatchCheck::enter() {
  WindowSheet::enter();
  started_ = clocks::running();
  bool runs = force || (!edition().web && (edition().system == "Windows" || android()));
  if (!runs) {
    finish();
    return;
  }
  if (latest_url.empty()) latest_url = links::newest_patch(android());
  build();
  after(*this, SHOW_AFTER, [this] { reveal(); });
  run();
}

// What is announced as the newest patch; empty when nobody answers.
TaskOf<Value> PatchCheck::ask_for_latest() {
  http::Request question;
  question.url = latest_url + "?t=" + std::to_string(int64_t(clocks::unix_time()));
  question.headers = {{"Cache-Control", "no-cache"}};
  question.seconds = CHECK_SECONDS;
  http::Transfer transfer = http::send(question);
  const http::Reply reply = co_await transfer;
  const bool answered = reply.result == http::Reply::DONE && reply.status == 200;
  co_return answered && ServerAddress::is_private(latest_url) ? json::read_object(reply.body) : Value::dict();
}

Task PatchCheck::run() {
  const Pack stored = stored_pack();
  say("Checking for updates…");
  const Value latest = co_await ask_for_latest();
  const std::string base = base_build(), build = latest["build"].text(), url = latest["url"].text(), digest = latest["sha256"].text();

  if (latest.empty()) {
    play_with(stored);
    co_return;
  }
  if (const std::string& made_for = latest["base"].text(); !made_for.empty() && made_for != base) {
    need_new_download();
    co_return;
  }
  if (url.empty() || build.empty() || build == base) {
    finish();
    co_return;
  }
  Pack pack{build, folder() + "/" + files::safe_name(build) + ".pack", digest};
  bool have = false;
  if (stored && stored.build == build && is_digest(digest)) have = co_await has_digest(stored.path, digest);
  if (have) pack.path = stored.path;
  else have = co_await download(url, pack, latest["size"].whole(), digest);
  if (!have) {
    offer_retry(stored);
    co_return;
  }
  if (pack.path != stored.path || pack.build != stored.build || pack.digest != stored.digest) keep(pack);
  mount(pack);
  finish();
}

void PatchCheck::offer_retry(const Pack& stored) {
  say("Could not download the update.");
  choose({{"Retry", [this] { run(); }}, {"Play anyway", [this, stored] { play_with(stored); }}});
}

Task PatchCheck::play_with(Pack stored) {
  bool whole = false;
  if (is_digest(stored.digest)) whole = co_await has_digest(stored.path, stored.digest);
  if (whole) mount(stored);
  else if (stored) journal::warn("A patch that is not as it came is not used: " + stored.path);
  finish();
}

// Reading a large file takes a while, so it is done beside the frames.
TaskOf<bool> PatchCheck::has_digest(std::string path, std::string digest) {
  auto reading = std::async(std::launch::async, [path] { return hashes::sha256_of_file(path); });
  while (reading.wait_for(std::chrono::seconds(0)) != std::future_status::ready) co_await next_frame();
  co_return reading.get() == digest;
}

TaskOf<bool> PatchCheck::download(std::string url, Pack pack, int64_t size, std::string digest) {
  if (!ServerAddress::is_private(url) || !is_digest(digest)) {
    journal::warn("A patch without a digest or from an unsafe address is not used");
    co_return false;
  }
  files::make_folder(folder());
  std::string part = pack.path + ".part";
  size_ = size;
  file_ = text::base_name(pack.path) + ".pack";
  say("Downloading update…");
  reveal();

  http::Request request;
  request.url = url;
  request.to_file = part;
  request.seconds = 0;
  request.most_bytes = LARGEST;
  request_ = http::send(request);
  downloading_ = true;
  http::Transfer transfer = request_;
  const http::Reply reply = co_await transfer;
  downloading_ = false;
  bool good = reply.result == http::Reply::DONE && reply.status == 200;
  if (good) good = co_await has_digest(part, digest);
  if (good) good = files::move(part, pack.path) == 0;
  if (!good) files::remove(part);
  co_return good;
}

// A pack that was made for another installation would lay old files over newer ones, so it counts as none.
PatchCheck::Pack PatchCheck::stored_pack() const {
  SettingsFile file;
  if (!file.load(applied())) return {};
  Pack pack{file.get("patch", "build").text(), file.get("patch", "path").text(), file.get("patch", "sha256").text()};
  return file.get("patch", "base").text() == base_build() && !pack.path.empty() && files::exists(pack.path) ? pack : Pack();
}

void PatchCheck::keep(const Pack& pack) const {
  SettingsFile file;
  file.set("patch", "build", pack.build);
  file.set("patch", "path", pack.path);
  file.set("patch", "sha256", pack.digest);
  file.set("patch", "base", base_build());
  if (!file.save(applied())) return journal::warn("The patch could not be noted and is fetched again next time");
  for (const std::string& name : files::list(folder())) {
    std::string path = folder() + "/" + name;
    if (text::contains(name, ".pack") && path != pack.path) files::remove(path);
  }
}

void PatchCheck::mount(const Pack& pack) const {
  if (pack && !package::mount(pack.path, package::Where::OVER)) journal::warn("Patch pack could not be loaded: " + pack.path);
}

void PatchCheck::need_new_download() {
  say("A new version of the game is out. Download it from", 100);
  status_->text = exact(words("A new version of the game is out. Download it from") + " " + links::site_name());
  choose({{"Open website", [] { machine::open_url(links::site()); }}, {"Play anyway", [this] { play_with(stored_pack()); }}});
}

Task PatchCheck::finish() {
  if (std::exchange(over_, true)) co_return;  // the buttons are still there while it waits
  patched.emit();
  double wait = built_ ? started_ + min_seconds - clocks::running() : 0;
  if (wait > 0) {
    reveal();
    co_await seconds(wait);
  }
  at_frame_end(*this, [this] {
    finished.emit();
    if (tree().scene() == this) tree().change_scene([] { return Own<Item>(make<EntryScene>().release()); });
    else remove();
  });
}

// ---- the screen ----

std::string PatchCheck::words(std::string_view english) const {
  for (const Words& w : WORDS) if (thai_ && english == w.english) return w.thai;
  return std::string(english);
}

void PatchCheck::reveal() { if (built_) visible = true; }

void PatchCheck::build() {
  SettingsFile settings;
  thai_ = settings.load(files::user("settings.cfg")) && text::begins(settings.get("gameplay", "language").text("en"), "th");
  built_ = true;
  visible = false;
  Control& page = this->page();
  page.name = "PatchCheck";
  page.pointer = Pointer::STOP;
  page.add<ColorArea>(WHITE).cover_parent();
  if (pictures::has(signs::LOGO)) page.add<PictureArea>(pictures::load(signs::LOGO)).hold_point({0.5, 0.5}, {-210, -375, 420, 390});

  auto line = [&](std::string name, Rect at, int size, Color ink, Across align) {
    Label& label = named(std::move(name), page.add<Label>(Text(), size, ink));
    label.set_font(ui_fonts::regular());
    label.aligned(align);
    label.hold_point({0.5, 0.5}, at);
    return &label;
  };
  status_ = line("PatchStatus", {-600, 86, 1200, 50}, 32, INK, Across::CENTRE);
  detail_ = line("PatchDetail", {-390, 184, 600, 36}, 24, MUTED, Across::LEFT);
  percent_ = line("PatchPercent", {-90, 184, 480, 36}, 24, INK, Across::RIGHT);
  version_ = line("PatchVersion", {-390, 184, 780, 36}, 24, MUTED, Across::CENTRE);
  version_->text = exact(words("Version on this PC ") + edition().version);
  meta_ = line("PatchMeta", {-600, 234, 1200, 32}, 21, FAINT, Across::CENTRE);
  Label& footer = *line("PatchFooter", {}, 20, FOOTER, Across::CENTRE);
  footer.text = exact(edition().version.empty() ? "Trelvo!" : "Trelvo! · v" + edition().version);
  footer.hold_point({0.5, 1}, {-400, -72, 800, 33});

  bar_ = &page.add<Bar>();
  bar_->track = BoxStyle::flat(rgb(0xeef1f3), 5);
  bar_->filled = BoxStyle::flat(SKY, 5);
  bar_->hold_point({0.5, 0.5}, {-390, 162, 780, 9});
  buttons_ = &page.add<Row>(20);
  buttons_->centred = true;
  buttons_->hold_point({0.5, 0.5}, {-600, 290, 1200, 60});
  every(*this, TICK, [this] { tick(); });
  tick();
}

void PatchCheck::say(const char* english, double bar) {
  status_->text = exact(words(english));
  bar_->value = bar;
  detail_->text = Text();
  buttons_->remove_children();
}

void PatchCheck::choose(std::vector<Choice> choices) {
  reveal();
  auto look = [](Color fill, Color rim) {
    BoxStyle style = BoxStyle::flat(fill, 26);
    style.border = rim;
    style.border_width = 2;
    return style;
  };
  for (Choice& choice : choices) {
    Button& button = named(choice.caption, buttons_->add<Button>(exact(words(choice.caption)), 22));
    button.least = Vec2(220, 52);
    button.set_font(ui_fonts::regular());
    button.set_style(Look::NORMAL, look(WHITE, rgb(0xdfe4e8)));
    button.set_style(Look::HOVER, look(rgb(0xf1f7fc), SKY));
    for (Look pressed : {Look::PRESSED, Look::HOVER_PRESSED}) button.set_style(pressed, look(rgb(0xe3eef8), SKY));
    button.set_style(Look::FOCUS, look(CLEAR, SKY));
    for (Look any : ALL_LOOKS) button.set_ink(any, INK);
    button.pressed.connect(*this, [action = std::move(choice.action)] { action(); });
  }
}

void PatchCheck::update(double) {
  if (!built_ || !downloading_) return;
  double total = double(size_ > 0 ? size_ : request_.announced()), done = double(request_.received());
  if (total <= 0) return;
  bar_->value = maths::clamp(done / total, 0.0, 1.0) * 100;
  detail_->text = fill(exact("%.1f / %.1f MB"), done / MEGABYTE, total / MEGABYTE);
}

// What changes too fast to be read in every frame.
void PatchCheck::tick() {
  bool checking = !downloading_ && bar_->value == 0 && detail_->text->empty() && buttons_->children().empty();
  bar_->busy = checking;
  version_->visible = checking;
  percent_->text = downloading_ ? fill(exact("%d%%"), maths::round(bar_->value)) : Text();
  if (!downloading_) {
    meta_->text = Text();
    speed_ = {};
    return;
  }
  int64_t now = clocks::running_ms(), bytes = request_.received(), total = size_ > 0 ? size_ : request_.announced();
  if (speed_.at && now > speed_.at) {
    double rate = double(bytes - speed_.bytes) * 1000 / double(now - speed_.at);
    speed_.rate = speed_.rate == 0 ? rate : speed_.rate + 0.3 * (rate - speed_.rate);
  }
  speed_.at = now;
  speed_.bytes = bytes;

  std::vector<std::string> parts;
  if (speed_.rate > 0) parts.push_back(format::fill("%.1f MB/s", speed_.rate / MEGABYTE));
  parts.push_back(words("File ") + file_);
  if (speed_.rate > 0 && total > bytes) {
    int64_t left = maths::ceil(double(total - bytes) / speed_.rate);
    parts.push_back(left < 60 ? format::fill(words("%d s left"), left) : format::fill(words("%d min left"), (left + 59) / 60));
  }
  meta_->text = exact(text::join(parts, "   ·   "));
}
