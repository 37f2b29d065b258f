// What players want, and how they go about it. They know each page by what it shows, never by how it is made: a wish reads like
// what one would tell a friend on the phone.
#include <algorithm>
#include "evening/player.h"
#include "base/text.h"

namespace {

// ---- fights ----

// From the page of a stage to the wall: choose somebody, look at what they wear, go.
bool reach_the_wall(Player& p) {
  if (!p.waits_for("DefenderFilter", 20)) return false;
  for (int64_t turns = p.taste.whole(0, 3); turns > 0; turns--) p.press_sign("DefenderWheelRight"), p.hand.wait(0.4);
  for (int turns = 0; turns < 20 && !p.press_sign("DefenderNext"); turns++) p.press_sign("DefenderWheelRight"), p.hand.wait(0.4);
  if (p.press_sign("FoodSlot_") && !p.press_one_of("Food_")) p.press_sign("MenuBack");
  return p.press_sign("ConfirmLoadoutDeploy", 3) && p.waits_for("HudStatsButton", 20);
}

int64_t number_in(const std::string& words) { return text::to_whole(text::replace(words, ",", "")); }

// The hardest for which one feels strong enough: the page holds what it takes against what one has.
void choose_mission(Player& p, double courage) {
  const std::vector<Hand::Thing> sectors = p.hand.things("MissionSector_");
  for (size_t i = sectors.size(); i-- > 0;) {
    p.press_sign(sectors[i].sign);
    const std::vector<Hand::Thing> levels = p.hand.things("MissionDifficulty_");
    for (size_t k = levels.size(); k-- > 0;) {
      p.press_sign(levels[k].sign);
      const std::vector<std::string> power = p.hand.all_words("MissionCombatPower");  // "Recommended CP", "1,000", "Your CP", "950"
      if (power.size() < 4 || double(number_in(power[1])) <= courage * double(number_in(power[3]))) return;
    }
  }
}

bool fight_with(Player& p, double courage) {
  if (!p.press("Play") || !p.press_sign("Destination_Mission") || !p.press_sign("PlayStart")) return false;
  choose_mission(p, courage);
  return p.press_sign("MissionDeploy") && reach_the_wall(p) && fights_on(p);
}
bool play_mission(Player& p) { return fight_with(p, 1.2); }

bool hunt_boss(Player& p) {
  if (!p.press("Play") || !p.press_sign("Destination_Boss") || !p.press_sign("PlayStart")) return false;
  for (const Hand::Thing& boss : p.hand.things("BossSector_")) {
    if (p.press_sign("BossDeploy")) return reach_the_wall(p) && fights_on(p);
    p.press_sign(boss.sign);
  }
  return false;
}

bool fight_world_boss(Player& p) {
  if (!p.press("Play") || !p.press_sign("Destination_World Boss") || !p.press_sign("PlayStart")) return false;
  return p.press_sign("WorldBossChallenge", 3) && reach_the_wall(p) && fights_on(p);
}

// They leave before they fall: at their limit, some last no longer than a minute.
bool play_endless(Player& p) {
  if (!fight_with(p, 0.5) || !p.press_sign("SummaryContinue") || !p.press_sign("RunMode_endless", 3)) return false;
  for (int i = 0; i < 20; i++) p.hand.wait(1, 1 / 30.0), p.press_one_of("Skill"), p.press_one_of("StatChoice");
  return p.press("Menu") && p.press("Main Menu") && p.press("Confirm") && p.waits_for("SummaryMainMenu", 20);
}

// ---- things ----

// The pointer rests on each piece, and the page says what it would change.
bool wear_better_gear(Player& p) {
  if (!p.press("Item") || !p.press("Equipment")) return false;
  for (int changed = 0;; changed++) {
    const std::vector<Hand::Thing> pieces = p.hand.things("LoadoutItem_");
    const auto better = std::find_if(pieces.begin(), pieces.end(), [&p](const Hand::Thing& piece) {
      p.hand.hover(piece);
      const std::vector<std::string> change = p.hand.all_words("Preview");
      return !change.empty() && text::contains(change[0], "+");
    });
    if (better == pieces.end() || changed > 20) return changed > 0;
    p.hand.press(*better);
  }
}

bool upgrade_gear(Player& p) {
  if (!p.press("More") || !p.press("Upgrade")) return false;
  p.press_one_of("LoadoutItem_");
  return p.press_all("UpgradeGearConfirm", 3) > 0;
}

bool draw_cards(Player& p) {
  if (!p.press("Gacha") || !p.press_sign("GachaDraw10")) return false;
  for (int i = 0; i < 30 && p.hand.things("GachaRates").empty(); i++) {
    p.hand.wait(0.5);
    if (!p.press("Open all") && !p.press("Skip") && !p.press("Continue")) p.press("Back");
  }
  return !p.hand.things("GachaRates").empty();
}

bool combine_cards(Player& p) {
  if (!p.press("More") || !p.press("Combine") || !p.press_sign("FusionAutoPick") || !p.press_sign("FusionStart")) return false;
  p.press("Confirm", 1);
  return p.press("Open all", 5) && p.press("Back", 10);
}

bool buy_something(Player& p) { return p.press("Shop") && p.press_one_of("Exchange_") && p.press_sign("ShopQuantityConfirm", 1); }

bool upgrade_card(Player& p) { return p.press("Character") && p.press("Upgrade card") && p.press_sign("EnhanceCardConfirm", 1); }

bool learn_talent(Player& p) {
  if (!p.press("More") || !p.press("Talent")) return false;
  for (const Hand::Thing& talent : p.hand.things("Talent_")) if (p.hand.press(talent) && p.press_sign("TalentLearn")) return true;
  return false;
}

bool dig_gems(Player& p) { return p.press("Gacha") && p.press("GEM") && p.press_sign("GemDraw1", 1); }

bool collect(Player& p) { return p.press("More") && p.press("Collection") && p.press("Collect All", 1); }

// ---- the garden ----

bool tend_garden(Player& p) {
  if (!p.press("Play") || !p.press_sign("Destination_Garden") || !p.press_sign("PlayStart")) return false;
  if (p.press("Seed shop", 2) && p.press_one_of("BuySeed_")) {
    p.press_sign("SeedAdd_");
    p.press("Buy", 1);
  }
  p.press_sign("ModalClose");
  int tended = 0;
  for (const Hand::Thing& bed : p.hand.things("Plot_")) {
    tended += p.hand.press(bed);
    p.hand.wait(0.3);
    if (p.press_sign("ModalClose")) break;             // there are no more seeds
  }
  return tended > 0;
}

bool cook(Player& p) {
  if (!p.press("Play") || !p.press_sign("Destination_Garden") || !p.press_sign("PlayStart") || !p.press("Kitchen", 2)) return false;
  for (const Hand::Thing& recipe : p.hand.things("Recipe_")) {
    p.press_sign(recipe.sign);
    if (p.press_sign("Cook_")) return p.press_sign("ConfirmCook", 1);
  }
  return false;
}

// ---- what today brings ----

bool claim_quests(Player& p) { return p.press("Daily") && p.press_sign("QuestClaimAll", 2); }
bool claim_pass(Player& p) { return p.press("Event") && p.press("Pass") && p.press_sign("PassClaimAll", 2); }
bool read_mail(Player& p) { return p.press("Mail") && p.press_one_of("MailRow_") && p.press_sign("MailClaim_", 1); }
bool claim_calendar(Player& p) {
  if (!p.press("Event")) return false;
  int claimed = 0;
  for (const Hand::Thing& calendar : p.hand.things("EventPage_")) {
    p.hand.press(calendar);
    claimed += p.press_sign("LoginCalendarClaim", 1);
    p.hand.wait(0.5);
  }
  return claimed > 0;
}
bool redeem_code(Player& p) { return p.press("Event") && p.press("Redeem Code") && p.hand.write(exact("RedeemCodeInput"), "TRELVO") && p.press_sign("RedeemCodeGo") && p.press_sign("RedeemCodeMail", 3) && p.press_sign("MailClaim_", 2); }

// ---- others ----

bool chat(Player& p) { return p.press_sign("ChatPreview") && p.hand.write(exact("ChatInput"), "สวัสดี!") && p.press_sign("ChatSend"); }
bool join_guild(Player& p) { return p.press("More") && p.press("Guild") && p.press_sign("GuildFind", 3) && p.press_sign("GuildJoin_", 3); }
bool trade(Player& p) { return p.press("More") && p.press("Market") && p.press_sign("MarketBuy_", 3) && p.press_sign("MarketConfirmBuy", 2); }

bool sell(Player& p) {
  if (!p.press("More") || !p.press("Market") || !p.press("Sell", 3) || !p.press_one_of("MarketSelect_")) return false;
  p.press("Max");
  return p.hand.write(exact("MarketUnitPrice"), "20") && p.press_sign("MarketSell", 1);
}
bool buy_for_cash(Player& p) { return p.press("Shop") && p.press("Cash") && p.press_one_of("CashListing_") && p.press_sign("ShopConfirmBuy", 2); }
bool write_letter(Player& p) {
  if (!p.press("Mail") || !p.press("Write mail")) return false;
  return p.hand.write("Player UID or name", p.who.friends_name) && p.hand.write("Subject", "สวัสดี") && p.hand.write("Message", "สวัสดี") && p.press_sign("MailSend");
}
bool find_friend(Player& p) {
  if (!p.press("More") || !p.press("Friends") || !p.hand.write(exact("FriendsQuery"), p.who.friends_name)) return false;
  return p.press_sign("FriendsSearch") && p.press(both("Send request", "ส่งคำขอ"), 3);
}
bool see_ranking(Player& p) { return p.press("More") && p.press("Leaderboard") && p.waits_for("LeaderboardBack", 3); }
bool claim_achievement(Player& p) {
  if (!p.press("More") || !p.press("Achievement")) return false;
  for (const Hand::Thing& tile : p.hand.things("AchievementTile_")) {
    if (p.press_sign("AchievementClaim_") || p.press_sign("AchievementMilestoneClaim")) return true;
    p.press_sign(tile.sign);
  }
  return false;
}
bool dress_up(Player& p) {
  if (!p.press_sign("PortraitButton") || !p.press("Background")) return false;
  for (int tries = 0; tries < 5; tries++) if (p.press_one_of("Background_") && p.press_sign("ProfileApply")) return true;
  return false;
}

bool open_settings(Player& p) {
  p.hand.press_key(Key::ESCAPE);
  return p.press_sign("MenuSettings");
}
bool change_language(Player& p) {
  if (!open_settings(p) || !p.press_sign("SettingsTab_gameplay")) return false;
  return p.hand.press_near("Language", "Next");
}

bool choose_font(Player& p) { return open_settings(p) && p.press_sign("SettingsTab_gameplay") && p.hand.press_near("Font", "Next"); }
bool choose_colours(Player& p) { return open_settings(p) && p.press_sign("SettingsTab_display") && p.hand.press_near("UI Theme", "Next"); }

bool sign_out(Player& p) {
  if (!open_settings(p) || !p.press_sign("SettingsTab_account")) return false;
  return p.press_sign("AccountSignOut", 2) && p.press_sign("QuestionYes", 1) && p.waits_for("LoginSignIn", 5) && p.sit_down();
}

}  // namespace

const std::vector<Wish>& all_wishes() {
  static const std::vector<Wish> ALL = {
      {"a gift code", 0.1, redeem_code},
      {"the mail", 0.9, read_mail},
      {"the calendar", 0.9, claim_calendar},
      {"a garden", 0.7, tend_garden},
      {"a mission", 1, play_mission},
      {"better gear", 0.9, wear_better_gear},
      {"a mission", 0.6, play_mission},
      {"a boss", 0.8, hunt_boss},
      {"an endless run", 0.2, play_endless},
      {"the world boss", 0.5, fight_world_boss},
      {"stronger gear", 0.8, upgrade_gear},
      {"new cards", 0.8, draw_cards},
      {"rarer cards", 0.7, combine_cards},
      {"gems", 0.5, dig_gems},
      {"a stronger card", 0.7, upgrade_card},
      {"a talent", 0.8, learn_talent},
      {"the collection", 0.5, collect},
      {"a meal", 0.5, cook},
      {"something from the shop", 0.3, buy_something},
      {"a word with others", 0.3, chat},
      {"a guild", 0.2, join_guild},
      {"a bargain", 0.2, trade},
      {"to sell something", 0.2, sell},
      {"a treat for Cash", 0.2, buy_for_cash},
      {"to write a letter", 0.1, write_letter},
      {"a friend", 0.1, find_friend},
      {"the ranking", 0.2, see_ranking},
      {"a new look", 0.1, dress_up},
      {"achievements", 0.5, claim_achievement},
      {"quest rewards", 0.9, claim_quests},
      {"the pass", 0.5, claim_pass},
      {"another language", 0.1, change_language},
      {"other letters", 0.1, choose_font},
      {"other colours", 0.1, choose_colours},
      {"to sign out", 0.1, sign_out},
  };
  return ALL;
}
