#include "game/goods/announce_popup.h"
#include <deque>
#include "base/module_state.h"
#include "base/package.h"
#include "base/settings_file.h"
#include "base/text.h"
#include "engine/tree/tree.h"
#include "engine/tree/tween.h"
#include "game/goods/player_name.h"
#include "game/hub/game.h"
#include "game/look/canvas_layer.h"
#include "game/look/dusk.h"
#include "game/look/larger_print.h"
#include "game/look/menu_icons.h"
#include "game/look/motion.h"
#include "game/look/own_keys.h"
#include "game/look/thai_wrap.h"
#include "game/look/warm_glass.h"
#include "game/rules/player_profile.h"
#include "game/settings/user_settings.h"
#include "game/sound/game_audio.h"

namespace announce_popup {
namespace {

constexpr const char *NAME = "AnnouncePopup", *STAFF_FILE = "data/announcements.json", *SEEN = "seen";
constexpr int LAYER = 110, MOST_TOASTS = 3;  // above tooltips; at a time
constexpr int MOST_ALIKE = 3;                // named one by one in a toast that tells of several
constexpr Color GOLD = rgb(0xf0c95a), PARCHMENT = rgb(0xfffbea);

struct Look { const char* tag; Color color; const char* icon; };
constexpr Look LOOKS_OF[] = {
    {"STAFF ANNOUNCEMENT", rgb(0x3b78d8), "assets/ui/imagegen_v0769/base/mail.png"},
    {"GUILD ANNOUNCEMENT", rgb(0x2f8f4e), "assets/ui/glass_ink_v085/actions/shield.png"},
    {"RARE DROP", rgb(0xb0569e), "assets/ui/glass_ink_v085/actions/gift.png"},
    {"NEW ACHIEVEMENT", rgb(0xd29a22), "assets/ui/glass_ink_v085/actions/gift.png"},
};
const Look& look_of(Kind kind) { return LOOKS_OF[int(kind)]; }

struct News {
  Kind kind = Kind::STAFF;
  std::string title, body, who, icon;
  int count = 1;                             // so many times the same, with a line of the body for each
};

struct Desk {
  std::deque<News> waiting;  // outlives the layer that shows it
  std::function<void(Game&, const ChatLine&)> post;
};
ModuleState<Desk> desk;

// Who draws three rare cards is told once, of three.
void queue(News news) {
  std::deque<News>& waiting = desk->waiting;
  const auto alike = std::find_if(waiting.begin(), waiting.end(), [&news](const News& one) { return one.kind == Kind::RARE && news.kind == Kind::RARE && one.title == news.title; });
  if (alike == waiting.end()) return waiting.push_back(std::move(news));
  alike->count++;
  if (alike->count <= MOST_ALIKE) alike->body += "\n" + news.body;
  else if (alike->count == MOST_ALIKE + 1) alike->body += " …";
}

Label& add_text(Game& game, Node& parent, const Text& words, Rect at, int size, Color ink, bool bold = false) {
  Label& label = bold ? game.heading(parent, words, at, size, ink) : game.label(parent, words, at, size, ink);
  label.align_down = Down::MIDDLE;
  return label;
}

// ---- a toast: a card that slides in at the top, stays a while, and opens when it has more to say ----

class Toast : public Panel {
 public:
  static constexpr Vec2 SIZE{500, 56};
  static constexpr float OPENED = 28, LINE = 20;  // for the body, and for each line after its first
  static constexpr double TIME = 6;

  Toast(Game& game, const News& news) {
    name = "AnnounceToast";
    size = SIZE;
    pointer = Pointer::STOP;
    cursor = Cursor::HAND;
    const Look& look = look_of(news.kind);
    BoxStyle box = warm_glass::surface(Color(0.957, 0.965, 0.97, 0.96), look.color, 14);
    box.border = look.color;
    box.border_width = {0, 0, 0, 8};
    box.shadow = BLACK.alpha(0.3);
    box.shadow_size = 8;
    box.shadow_offset = {0, 3};
    style = box;
    game.picture(*this, news.icon.empty() ? look.icon : news.icon, {16, 9, 38, 38});
    add_text(game, *this, english(look.tag), {64, 4, 420, 22}, 13, Game::INK_MUTED);
    const std::string times = news.count > 1 ? " ×" + std::to_string(news.count) : "";
    Label& title = add_text(game, *this, exact(news.title + times), {64, 23, 420, 28}, 18, Game::INK, true);
    title.ellipsis = true;
    thai_wrap::fit(title, 18, 14, 1);
    float top = 50;
    if (!news.body.empty()) for (const std::string& line : text::split(news.body, "\n")) {
      Label& more = add_text(game, *this, exact(line), {64, top, 420, OPENED}, 15, Game::INK_MUTED);
      more.ellipsis = true;
      thai_wrap::fit(more, 15, 12, 1);
      more.visible = false;
      more_.push_back(&more);
      top += LINE;
    }
  }

  Signal<> opened, dismissed;

 protected:
  void enter() override {
    constexpr double STEP = 0.25;
    every(*this, STEP, [this] {
      if (!hovered() && (left_ -= STEP) <= 0) dismissed.emit();
    });
  }
  bool input(const InputEvent& event) override {
    if (event.kind != InputEvent::PRESS || event.button != PointerButton::LEFT) return false;
    if (more_.empty() || more_[0]->visible) {
      dismissed.emit();
      return true;
    }
    for (Label* line : more_) line->visible = true;
    size.y = SIZE.y + OPENED + LINE * float(more_.size() - 1);
    left_ = TIME;
    opened.emit();
    return true;
  }

 private:
  std::vector<Label*> more_;                 // shown once it is opened
  double left_ = TIME;
};

// ---- the layer that shows what waits ----

class Board : public CanvasLayer {
 public:
  explicit Board(Game& game) : CanvasLayer(LAYER), game_(game) {
    name = NAME;
    canvas().name = "AnnounceStage";
  }

 protected:
  void update(double) override {
    if (!game_) return remove();
    auto& waiting = desk->waiting;
    const bool looks_at_cards = game_->modal && game_->result_exit;  // just drawn or fused: nothing covers them
    if (waiting.empty() || staff_open_ || looks_at_cards || game_->gacha_animating || game_->stage_loading) return;
    const bool fighting = is_under_way(game_->phase);
    auto can_go = [&](const News& news) {
      if (news.kind == Kind::STAFF) return !fighting;
      return news.kind == Kind::BUFF ? !banner_ : toasts_.size() < size_t(MOST_TOASTS);
    };
    auto next = std::find_if(waiting.begin(), waiting.end(), can_go);
    if (next == waiting.end()) return;
    canvas().theme = game_->theme;
    News news = std::move(*next);
    waiting.erase(next);
    if (news.kind == Kind::STAFF) show_notice(news);
    else if (news.kind == Kind::BUFF) show_banner(news);
    else show_toast(news);
  }

 private:
  static constexpr float TOP = 96, GAP = 10, LONGEST = 250;

  float larger() const { return game_->is_small() ? 1.35f : 1; }

  // ---- a guild's buff: there is nothing to do about it, so presses go through to what lies beneath ----

  void show_banner(const News& news) {
    constexpr Rect AT{350, 105, 580, 58};
    constexpr double STAYS = 5, FADES = 0.4;
    Panel& banner = named("GuildBuffAnnouncement", game_->panel(canvas(), AT, Game::GLASS_SOLID));
    banner.pointer = Pointer::IGNORE;
    banner.scale = {larger(), larger()};
    banner.position.x = (Game::CANVAS.x - AT.width * larger()) / 2;
    Label& words = add_text(*game_, banner, exact(news.title), {14, 0, AT.width - 28, AT.height}, 21, Game::INK, true);
    words.align = Across::CENTRE;
    thai_wrap::fit(words, 21, 14, 1);
    banner_ = banner;
    restack();
    tween(banner).wait(STAYS).fade(banner, 0, FADES).call([this, &banner] {
      banner.remove();
      banner_ = {};
      restack();
    });
  }

  // ---- toasts, one below the other ----

  void show_toast(const News& news) {
    Toast& toast = canvas().add<Toast>(*game_, news);
    if (news.kind == Kind::ACHIEVEMENT && game_->sfx) game_->sfx->play("ui_perk_ready");  // something waits for them
    toast.scale = {larger(), larger()};
    toast.position = {(Game::CANVAS.x - Toast::SIZE.x * larger()) / 2, top_of(toasts_.size())};
    motion::drop_in(toast);
    toast.opened.connect(*this, [this] { restack(); });
    toast.dismissed.connect(*this, [this, &toast] { dismiss(toast); });
    toasts_.push_back(toast);
  }

  float top_of(size_t place) const {
    float top = banner_ ? banner_->position.y + banner_->size.y * banner_->scale.y + GAP : TOP;
    for (size_t i = 0; i < place; i++) top += toasts_[i]->size.y * toasts_[i]->scale.y + GAP;
    return top;
  }

  void dismiss(Toast& toast) {
    if (!std::erase_if(toasts_, [&](const Handle<Toast>& one) { return one == &toast; })) return;
    motion::go(toast);
    restack();
  }

  void restack() {
    for (size_t i = 0; i < toasts_.size(); i++) tween(*toasts_[i]).move(*toasts_[i], {toasts_[i]->position.x, top_of(i)}, 0.2, Ease::CUBIC_OUT);
  }

  // ---- a notice of the staff, over everything ----

  void show_notice(const News& news) {
    staff_open_ = true;
    Control& notice = named("StaffAnnouncement", canvas().add<Control>());
    notice.size = Game::CANVAS;
    notice.pointer = Pointer::STOP;
    lay_dusk(notice, Rect(Vec2(), Game::CANVAS).grown(2000), NIGHTFALL);
    game_->picture(notice, look_of(news.kind).icon, {604, 210, 72, 72});
    notice.add<ColorArea>(GOLD).place({560, 382, 160, 3});

    auto line = [&](const Text& words, Rect at, int size, Color ink, bool bold = false) -> Label& {
      Label& label = add_text(*game_, notice, words, at, size, ink, bold);
      label.align = Across::CENTRE;
      label.shadow = BLACK.alpha(0.55);
      label.shadow_offset = {0, 2};
      return label;
    };
    line(english(look_of(news.kind).tag), {0, 292, 1280, 28}, 17, WHITE.alpha(0.82));
    line(exact(news.title), {60, 322, 1160, 54}, 38, PARCHMENT, true);
    Label& body = line(exact(news.body), {140, 398, 1000, LONGEST}, 18, PARCHMENT);
    thai_wrap::fit(body, 18, 12, 14);
    body.wrap = true;
    body.align_down = Down::TOP;
    const float below = 398 + std::clamp(body.minimum().y, 56.0f, LONGEST);  // whatever follows stands under it
    if (!news.who.empty()) line(exact("— " + news.who), {0, below, 1280, 22}, 14, WHITE.alpha(0.75));
    line("Tap anywhere to close", {0, below + 32, 1280, 24}, 14, WHITE.alpha(0.7));

    larger_print::grow(notice);
    notice.tint = WHITE.alpha(0);
    tween(notice).fade(notice, 1, 0.25);
    goes_by_any_press(notice, [this, &notice] { close_notice(notice); });
  }

  void close_notice(Control& notice) {
    if (closing_ == &notice) return;
    closing_ = notice;
    tween(notice).fade(notice, 0, 0.2).call([this, &notice] {
      notice.remove();
      staff_open_ = false;
    });
  }

  Handle<Game> game_;
  std::vector<Handle<Toast>> toasts_;
  Handle<Control> banner_, closing_;
  bool staff_open_ = false;
};

// ---- rare cards ----

std::string system_name() { return locale::translate("System"); }

// Which of them are told is the player's choice.
bool wants_to_know(const Game& game, const std::string& tier) { return (tier == "ssr" || tier == "ur") && game.settings->shows_rare(tier); }

std::string rare_title(const std::string& who, const std::string& tier) {
  const Text words = tier == "ssr" ? both("%s got an %s card!", "%s ได้การ์ด %s!") : Text("%s got a %s card!");
  return fill(words, who, text::upper(tier)).shown();
}

std::string rare_body(const Value& hero, const std::string& tier, const std::string& origin) {
  std::string card = "[" + locale::translate(hero["display_name"].text()) + " · " + text::upper(tier) + "]";
  return origin.empty() ? card : card + " " + origin;
}

}  // namespace

void set_chat(std::function<void(Game&, const ChatLine&)> post) { desk->post = std::move(post); }

void ensure(Game& game) {
  if (!game.in_tree()) return;
  Item& root = game.tree().root();
  if (!root.child(NAME)) root.add<Board>(game);
}

void announce(Game& game, Kind kind, const std::string& title, const std::string& body, const std::string& who, bool chat_line) {
  if (title.empty()) return;
  queue({kind, title, body, who, {}});
  if (chat_line && desk->post) {
    bool more = !body.empty() && !text::begins(body, "— ");
    const std::string channel = kind == Kind::GUILD ? "Guild" : "System", speaker = who.empty() ? system_name() : who;
    desk->post(game, {channel, speaker, more ? title + "  " + body : title});
  }
  ensure(game);
}

void achievement(Game& game, int count) {
  if (count <= 0) return;
  const char* thai = "มีรางวัลความสำเร็จให้รับ %d อย่าง";
  Text title = fill(count == 1 ? both("%d achievement reward to claim", thai) : both("%d achievement rewards to claim", thai), count);
  Text body = both("Open More > Achievement", "กดดูที่ เพิ่มเติม > ความสำเร็จ");
  queue({Kind::ACHIEVEMENT, title.shown(), body.shown(), {}, menu_icons::path("Achievement")});
  ensure(game);
}

std::string source_text(std::string_view source, int count) {
  if (source == "pack") return fill("from pack x%d", count).shown();
  if (source == "fusion") return locale::translate("from fusion");
  if (source == "box") return locale::translate("from a box");
  return {};
}

void rare_drops(Game& game, const Value& rewards, std::string_view source) {
  std::string origin = source_text(source, int(rewards.size()));
  const std::string who = player_name(game, "You");
  for (const Value& reward : rewards.items()) {
    const std::string& tier = reward["tier_id"].text();
    const Value& hero = game.content["heroes"][reward["hero_id"].text()];
    if (!reward["success"].flag(true) || hero.is_none() || !wants_to_know(game, tier)) continue;
    announce(game, Kind::RARE, rare_title(who, tier), rare_body(hero, tier, origin), who, !game.profile->online);
  }
}

std::string card_words(const Game& game, const Value& card) {
  const Value& hero = game.content["heroes"][card["hero_id"].text()];
  return hero.is_none() ? "" : rare_body(hero, card["tier"].text(), source_text(card["source"].text(), int(card["count"].whole(1))));
}

void remote_rare(Game& game, const std::string& who, const Value& card, const std::string& line_text) {
  const std::string tier = text::lower(card["tier"].text()), words = card_words(game, card), shown = who.empty() ? system_name() : who;
  if (wants_to_know(game, tier)) announce(game, Kind::RARE, rare_title(shown, tier), words.empty() ? line_text : words, shown, false);
}

void check_staff(Game& game) {
  Value notices = package::document(STAFF_FILE);
  std::string seen_path = files::user("announcements_seen.cfg");
  SettingsFile seen;
  seen.load(seen_path);
  bool news = false;
  for (const Value& notice : notices.items()) {
    const std::string& id = notice["id"].text();
    if (id.empty() || seen.has(SEEN, id)) continue;
    seen.set(SEEN, id, true);
    news = true;
    announce(game, Kind::STAFF, notice["title"].text(), notice["body"].text(), notice["who"].text());
  }
  if (news) seen.save(seen_path);
}

}  // namespace announce_popup
