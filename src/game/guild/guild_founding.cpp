#include "game/guild/guild_founding.h"
#include "base/hashes.h"
#include "base/typed_text.h"
#include "engine/controls/field.h"
#include "game/goods/amounts.h"
#include "game/guild/guild_kit.h"
#include "game/hub/game.h"
#include "game/look/warm_glass.h"
#include "game/rules/guild_rules.h"
#include "game/rules/outpost_shop.h"
#include "game/rules/player_profile.h"
#include "game/social/social_frame.h"
#include "game/start/phone_page.h"

namespace guild_founding {
namespace {

constexpr const char* PENDING = "guild_creation_pending";  // in the record: a form that is paid and not answered yet

Value fresh_form() { return dict_of("icon", guild_rules::ICONS[0], "name", "", "request_id", hashes::secret_hex(16)); }

class FoundingForm : public Control {
 public:
  explicit FoundingForm(Game& game) : game_(game), pending_(!game.profile->state[PENDING].empty()), form_(pending_ ? game.profile->state[PENDING] : fresh_form()) {
    name = "GuildFoundingForm";
    size = {610, 634};
    add_name();
    add_icons();
    add_price();
  }

 private:
  void add_name() {
    TextField& field = named("GuildNameInput", add<TextField>("Guild name", int(guild_rules::LONGEST_NAME)));
    field.place({40, 86, 530, 50});
    warm_glass::bright_field(field);
    field.set_text(form_["name"].text());
    field.editable = !pending_;
    if (!pending_ && !phone_page::is_phone()) field.entered.connect([&field] { field.take_focus(); });
    field.submitted.connect([this](const std::string&) { found_->press(); });
    field.edited.connect([this](const std::string& written) {
      form_.set("name", typed_text::one_line(written));  // what nobody sees would be refused
      show();
    });
  }

  void add_icons() {
    constexpr float CELL = 134, HIGH = 88;
    for (size_t i = 0; i < guild_rules::ICONS.size(); i++) {
      const std::string id = guild_rules::ICONS[i];
      const Rect at{40 + float(i % 4) * CELL, 150 + float(i / 4) * HIGH, CELL - 8, HIGH - 8};
      Button& button = named("GuildIcon_" + id, game_.button(*this, Text(), at, [this, id] {
        form_.set("icon", id);
        show();
      }));
      game_.picture(button, guild_kit::icon(id), {at.width / 2 - 33, 7, 66, 66});
      button.disabled = pending_;
      icons_.push_back(&button);
    }
  }

  // Paid once: a form that waits for its answer costs nothing more.
  void add_price() {
    const int64_t owned = outpost_shop::cash_total(game_.profile->state);
    can_pay_ = pending_ || owned >= guild_rules::CREATION_COST;
    if (!pending_) cost_chip(game_, *this, {40, 552, 190, 46}, "diamonds", owned, guild_rules::CREATION_COST);
    if (!game_.profile->online) {
      const Text alone = both("Without a server nobody else can join: it is for you alone.", "ไม่ได้ต่อเซิร์ฟเวอร์ คนอื่นจึงเข้าร่วมไม่ได้ กิลด์นี้มีคุณคนเดียว");
      named("GuildForOne", game_.label(*this, alone, {40, 506, 530, 28}, 16, Game::INK_MUTED)).aligned(Across::CENTRE);
    }
    found_ = &named("GuildFound", game_.button(*this, "Create Guild", {246, 544, 324, 62}, [this] { found(); }, 22));
    warm_glass::gold_button(*found_);
    show();
  }

  void found() {
    if (!form_["name"].text().empty()) social_frame::send_written(game_, "/guild/create", form_, [](Game& game) { guild_kit::go(game, "guild"); });
  }

  void show() {
    for (size_t i = 0; i < icons_.size(); i++) warm_glass::apply_button(*icons_[i], 14, form_["icon"].text() == guild_rules::ICONS[i]);
    found_->disabled = !can_pay_ || form_["name"].text().empty();
  }

  Game& game_;
  const bool pending_;
  Value form_;
  std::vector<Button*> icons_;
  Button* found_ = nullptr;
  bool can_pay_ = false;
};

}  // namespace

void open(Game& game) {
  game.menu_route("guild:create", [&game] { open(game); });
  game.open_modal("Create Guild", 634, 610).add<FoundingForm>(game);
}

}  // namespace guild_founding
