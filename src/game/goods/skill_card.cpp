#include "game/goods/skill_card.h"
#include "base/text.h"
#include "game/goods/weapon_words.h"
#include "game/look/glass_tooltips.h"
#include "game/look/warm_glass.h"
#include "game/rules/attribute_rules.h"
#include "game/rules/skill_description.h"

namespace skill_card {
namespace {

constexpr float WIDTH = 470, BAND_TOP = 20, BAND = 50, BADGE = 76, INSET = 16;
constexpr double SCALE = 0.8;

struct Words { std::string body, wait; };

// The waiting time stands in the head of the card, and the rest below.
Words words_of(const Of& about) {
  constexpr std::string_view MARK = "\nCooldown:";
  Words words{skill_description::detail(about.skill, about.stats), {}};
  if (about.skill["kind"].text() == "passive") words.body += "\n\n" + weapon_words::description(about.weapon).shown();
  words.body = skill_description::with_whole_numbers(std::move(words.body));
  const size_t at = words.body.find(MARK);
  if (at == std::string::npos) return words;
  const size_t end = std::min(words.body.find('\n', at + 1), words.body.size());
  words.wait = "CD " + text::trim(words.body.substr(at + MARK.size(), end - at - MARK.size()));
  words.body.erase(at, end - at);
  if (!about.how.empty()) words.body += format::fill("\n[font_size=17][color=#%s]%s[/color][/font_size]", warm_glass::TIP_MUTED.hex(), about.how);
  return words;
}

class Card : public Control {
 public:
  Card(Game& game, const std::string& icon, std::function<Of()> about) : about_(std::move(about)) {
    name = "SkillTooltip";
    marks.set(glass_tooltips::ON_CONTROL, true);   // the skills beside it go on being watched
    scale = Vec2(SCALE, SCALE);
    const Of now = about_();
    const Color color = rgb(attribute_rules::tone(stat_of(now.primary)));

    BoxStyle paper = BoxStyle::flat(WHITE.alpha(0.97), 0);
    paper.radius = Corners(0, 0, 16, 16);
    warm_glass::cast_shadow(paper, warm_glass::Height::CARD);
    sheet_ = &named("SkillTooltipBody", add<Panel>(paper));
    BoxStyle head = BoxStyle::flat(color.lighter(0.35), 0);
    head.radius = Corners(16, 16, 0, 0);
    Panel& band = named("SkillTooltipBand", add<Panel>(head));
    band.place({0, BAND_TOP, WIDTH, BAND});

    BoxStyle round = BoxStyle::flat(WHITE, BADGE / 2);
    warm_glass::cast_shadow(round, warm_glass::Height::BUTTON);
    Panel& badge = add<Panel>(round);
    badge.place({12, 0, BADGE, BADGE});
    game.picture(badge, icon, Rect(Vec2(), {BADGE, BADGE}).grown(-8));

    Label& title = game.heading(band, english(now.skill["display_name"].text()), {BADGE + 24, 0, 230, BAND}, 26, WHITE);
    title.align_down = Down::MIDDLE;
    title.outline = color.darker(0.45);
    title.outline_width = 2;
    BoxStyle pill = BoxStyle::flat(color, 14);
    pill_ = &band.add<Panel>(pill);
    wait_ = &named("SkillTooltipCooldown", game.heading(*pill_, Text(), {}, 17, WHITE)).aligned(Across::CENTRE);
    body_ = &game.rich_label(*sheet_, Text(), {INSET, 18, WIDTH - 2 * INSET, 0}, 20);
    body_->ink = warm_glass::TIP_INK;
    body_->fits_content = true;
    write(now);
  }

 protected:
  void update(double) override {
    const Of now = about_();
    if (now.stats != told_.stats || now.how != told_.how || !now.skill.same_as(told_.skill) || !now.weapon.same_as(told_.weapon)) write(now);
  }

 private:
  void write(const Of& about) {
    told_ = about;
    Words now = words_of(about);
    if (now.body == shown_.body && now.wait == shown_.wait) return;
    shown_ = std::move(now);
    body_->text = exact(shown_.body);
    body_->size = {WIDTH - 2 * INSET, 0};
    const float high = body_->minimum().y + 32;
    sheet_->place({0, BAND_TOP + BAND, WIDTH, high});
    least = {WIDTH, BAND_TOP + BAND + high};
    wait_->text = exact(shown_.wait);
    pill_->visible = !shown_.wait.empty();
    const float wide = text_width(wait_->text, wait_->font(), 17) + 24;
    pill_->place({WIDTH - wide - 12, (BAND - 28) / 2, wide, 28});
    wait_->place({0, 0, wide, 28});
  }

  std::function<Of()> about_;
  Of told_;                                      // what the words were made of
  Words shown_;
  Panel *sheet_, *pill_;
  Label* wait_;
  RichLabel* body_;
};

class Shows : public Behaviour {
 public:
  Shows(Game& game, size_t place, std::function<Of()> about) : game_(game), place_(place), about_(std::move(about)) {}

 protected:
  std::optional<std::string> tip_text(Vec2) const override { return locale::translate(about_().skill["display_name"].text()); }
  Own<Control> build_tip() override { return make<Card>(game_, icon(about_().skill, place_), about_); }

 private:
  Game& game_;
  size_t place_;
  std::function<Of()> about_;
};

void show_on(Game& game, Control& control, size_t place, std::function<Of()> about) {
  control.marks.set(glass_tooltips::AT_ONCE, true);
  control.attach<Shows>(game, place, std::move(about));
}

}  // namespace

void attach(Game& game, Control& control, size_t skill, std::function<Text()> how) {
  show_on(game, control, skill, [&game, skill, how = std::move(how)] {
    return Of{game.active_loadout["skills"][skill], game.stats, game.weapon_definition, attribute_rules::primary(game.hero_definition), how ? how().shown() : ""};
  });
}

void attach(Game& game, Control& control, Of about) {
  show_on(game, control, 0, [about = std::move(about)] { return about; });
}

const std::string& icon(const Value& skill, size_t place) {
  static const std::string PLAIN[] = {"assets/ui/imagegen_v0769/hud/skill_rifle.png", "assets/ui/imagegen_v0769/hud/skill_grenade.png", "assets/ui/imagegen_v0769/hud/skill_aimbot.png"};
  const std::string& own = skill["icon"].text();
  return own.empty() ? PLAIN[place % 3] : own;
}

}  // namespace skill_card
