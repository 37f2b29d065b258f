#include "game/goods/new_marks.h"
#include <algorithm>
#include <optional>
#include "base/remembered.h"
#include "base/text.h"
#include "game/hub/game.h"
#include "game/look/new_item_glow.h"
#include "game/look/notification_dot.h"
#include "game/rules/inventory_rules.h"
#include "game/rules/player_profile.h"
#include "game/settings/user_settings.h"

namespace new_marks {
namespace {

constexpr const char* NAME = "NewMarks";
constexpr double BEFORE_WRITING = 1;                   // seconds: what changes meanwhile goes into the file together

constexpr std::array<std::string_view, 3> FORGE_ITEMS = {"mithril", "aetherite", "set_stone"};
constexpr std::array<const char*, 3> FARM_BUCKETS = {"seeds", "produce", "foods"};

// ---- what the player has: how many by key ----

void add_all(Value& found, const std::string& kind, const Value& amounts) {
  for (const auto& [id, amount] : amounts.entries()) found.set(kind + id, amount.whole());
}

Value everything(const Value& state) {
  Value found = Value::dict();
  for (const auto& [uid, piece] : state["gear"].entries()) found.set("gear:" + uid, 1);
  for (const auto& [hero, tiers] : state["cards"].entries()) add_all(found, "card:" + hero + ":", tiers);
  add_all(found, "item:", state["item_inventory"]);
  found.set("material:iron", state["iron"].whole());
  add_all(found, "material:", state["materials"]);
  for (const char* bucket : FARM_BUCKETS) add_all(found, std::string(bucket) + ":", state["farm"][bucket]);
  for (const Value& gem : state["gems"].items()) found.set("gem:" + gem.id(), 1);
  found.set("fragment:gem", state["gem_fragments"].whole());
  return found;
}

// ---- where it lies ----

std::string group_of(const std::string& key, const Value& catalogue) {
  const size_t colon = key.find(':');
  const std::string kind = key.substr(0, colon), id = key.substr(colon + 1);
  if (kind == "gear") return "equipment";
  if (kind == "card") return "heroes";
  if (kind == "gem" || kind == "fragment") return "gems";
  if (kind == "material") return "materials";
  if (kind == "foods") return "items:food";
  if (kind != "item") return kind;
  if (std::find(FORGE_ITEMS.begin(), FORGE_ITEMS.end(), id) != FORGE_ITEMS.end()) return "materials";
  const std::string& category = catalogue[id]["category"].text();
  return "items:" + (category.empty() ? "other" : category);
}

bool falls_under(const std::string& group, std::string_view wanted) {
  const bool is_item = text::begins(group, "items:");
  if (wanted.empty()) return true;
  if (wanted == "inventory") return is_item || group == "equipment" || group == "materials";
  if (wanted == "items") return is_item;
  if (wanted == "garden") return group == "seeds" || group == "produce";
  return group == wanted;
}

// ---- who remembers it ----

class Keeper : public Node {
 public:
  explicit Keeper(Game& game) : game_(game), catalogue_(inventory_rules::catalog()) { name = NAME; }

  Signal<> changed;

  void sync(const std::string& account, int64_t revision) {
    const Handle<PlayerProfile> profile(game_.profile.get());
    if (!(profile == watched_)) {
      watched_ = profile;
      profile->inventory_committed.connect(*this, [this] { sync("", -1); });
    }
    const std::string whose = account.empty() ? profile->path : profile->path + "|" + account;
    if (whose != whose_) {
      whose_ = whose;
      record_ = game_.settings->inventory_notices[whose];
      for (const char* part : {"observed", "unread", "badges"}) if (!record_[part].is_dict()) record_ = Value();  // damaged: it begins with what is there now
      group_.reset();
      page_ = 0;
      seen_ = {};
    }
    if (revision >= 0 && revision <= record_["revision"].whole(-1)) return;
    const Value& state = profile->state;
    const bool changed = seen_.changed({state["gear"], state["cards"], state["item_inventory"], state["iron"], state["materials"], state["farm"], state["gems"], state["gem_fragments"]});
    if (changed || record_.empty()) compare(everything(state), revision);
  }

  bool waits(std::string_view group) const {
    for (const auto& [badge, on] : record_["badges"].entries()) if (falls_under(badge, group)) return true;
    return false;
  }
  bool unread(const std::string& key) const { return record_["unread"].has(key); }

  void read(const std::string& key) {
    if (!unread(key)) return;
    record_.erase("unread", key);
    drop_empty_badges();
    keep();
  }

  void visit(const std::string& group) {
    if (group_ && *group_ != group) leave_group();
    group_ = group;
    Control* page = game_.modal;
    if (page && page->id() != page_) {
      page_ = page->id();
      page->left.connect(*this, [this, id = page_] { if (page_ == id) leave_group(); });
    }
    changed.emit();
  }

 protected:
  void leave() override {
    if (unwritten_ && !game_.settings->saving_held()) game_.settings->save();
  }

 private:
  void compare(const Value& now, int64_t revision) {
    const bool first_sight = record_.empty();
    const Value before = record_["observed"];
    if (first_sight) record_ = dict_of("unread", Value::dict(), "badges", Value::dict());
    else if (now == before) {
      if (revision <= record_["revision"].whole(-1)) return;
      record_.set("revision", revision);
      return keep();
    }
    if (!first_sight) {
      for (const auto& [key, count] : now.entries()) {
        if (count.whole() <= before[key].whole()) continue;
        record_.set("unread", key, true);
        record_.set("badges", group_of(key, catalogue_), true);
      }
      const Value unread = record_["unread"];
      for (const auto& [key, on] : unread.entries()) if (now[key].whole() <= 0) record_.erase("unread", key);
      drop_empty_badges();
    }
    record_.set("observed", now);
    record_.set("revision", revision);
    keep();
  }

  void drop_empty_badges() {
    Value badges = Value::dict();
    for (const auto& [key, on] : record_["unread"].entries()) badges.set(group_of(key, catalogue_), true);
    record_.set("badges", badges);
  }

  void leave_group() {
    page_ = 0;
    if (!group_) return;
    const std::string group = *std::exchange(group_, std::nullopt);
    const Value unread = record_["unread"];
    bool any = false;
    for (const auto& [key, on] : unread.entries()) {
      if (!falls_under(group_of(key, catalogue_), group)) continue;
      record_.erase("unread", key);
      any = true;
    }
    if (!any) return;
    drop_empty_badges();
    keep();
  }

  // The settings' file is written a moment later: a press that reads a mark costs no frame.
  void keep() {
    game_.settings->inventory_notices.set(*whose_, record_);
    if (!std::exchange(unwritten_, true)) after(*this, BEFORE_WRITING, [this] { write(); });
    changed.emit();
  }
  void write() {
    if (game_.settings->saving_held()) after(*this, BEFORE_WRITING, [this] { write(); });  // the player is choosing settings
    else if (std::exchange(unwritten_, false)) game_.settings->save();
  }

  Game& game_;
  const Value catalogue_;
  Handle<PlayerProfile> watched_;
  std::optional<std::string> whose_;
  Value record_;                                       // {observed, unread, badges, revision}
  Sources seen_;                                       // while all these parts of the record are the same, nothing can have come in
  std::optional<std::string> group_;                   // the one that is looked at,
  uint64_t page_ = 0;                                  // and on which page
  bool unwritten_ = false;
};

const Keeper* found(const Game& game) { return game.child<Keeper>(NAME); }
Keeper& keeper(Game& game) {
  if (Keeper* there = game.child<Keeper>(NAME)) return *there;
  Keeper& made = game.add<Keeper>(game);
  made.sync("", -1);
  return made;
}

}  // namespace

void sync(Game& game, const std::string& account, int64_t revision) { keeper(game).sync(account, revision); }

bool waits(const Game& game, std::string_view group) {
  const Keeper* marks = found(game);
  return marks && marks->waits(group);
}
bool unread(const Game& game, const std::string& key) {
  const Keeper* marks = found(game);
  return marks && marks->unread(key);
}

void dot(Game& game, Control& leads_there, std::string group) {
  notification_dot(leads_there, [&game, group = std::move(group)] { return waits(game, group); });
}

void rim(Game& game, Control& tile, const std::string& key) {
  if (!unread(game, key)) return;
  NewItemGlow& glow = tile.add<NewItemGlow>();
  keeper(game).changed.connect(glow, [&game, &glow, key] { glow.show(unread(game, key)); });
  auto read = [&game, key] { keeper(game).read(key); };
  Button* button = dynamic_cast<Button*>(&tile);
  if (button) button->pressed.connect(read);           // a finger that only scrolls past has read nothing
  tile.on_input([read, button](const InputEvent& event) {
    if (event.kind == InputEvent::PRESS && (!button || event.button == PointerButton::RIGHT)) read();
    return false;
  });
}

void visit(Game& game, const std::string& group) { keeper(game).visit(group); }

}  // namespace new_marks
