#include "game/gacha/combine_help.h"
#include "base/text.h"
#include "game/look/help_card.h"
#include "game/rules/fusion_rules.h"

namespace combine_help {
namespace {

constexpr const char* NAME = "FusionHowTo";

using Lines = std::vector<const char*>;           // the first is the title

const Lines& lines(const std::string& mode) {
  static const Lines CARDS = {
      "How hero card fusion works",
      "Put in 4 cards of the same tier = 1 fuse (up to 40 cards = 10 fuses per press)",
      "15% success per fuse: you get 1 random hero card of the next tier",
      "On a miss: 1 of your 4 cards comes back (random) and you get +1 guarantee point",
      "When the points are full (e.g. 30/30), press \"Claim All\" for a sure next-tier card; extra points carry over",
      "A natural success keeps your points",
      "One copy of each hero's highest tier is always kept for you"};
  static const Lines GEAR = {
      "How gear fusion works",
      "Put in 4 items of the same tier = 1 fuse (up to 40 items = 10 fuses per press)",
      "+1 and higher items can go in too: pick them by hand (Auto Pick skips them) and confirm first; their upgrades are lost when used up",
      "Locked, worn and preset 1-3 items can't go in",
      "15% success per fuse: you get 1 new item of the next tier (random glasses, shirt, vest, hat or boots) with new random stats",
      "On a miss: 1 of your 4 items comes back (random) and you get +1 guarantee point",
      "When the points are full (e.g. 30/30), press \"Claim All\" for a sure next-tier item; extra points carry over",
      "A natural success keeps your points"};
  static const Lines GLOVES = {
      "How glove fusion works",
      "Put in 4 gloves of the same tier = 1 fuse (up to 40 gloves = 10 fuses per press)",
      "+1 and higher gloves can go in too: pick them by hand (Auto Pick skips them) and confirm first; their upgrades are lost when used up",
      "Locked, worn and preset 1-3 gloves can't go in",
      "15% success per fuse: you get 1 new pair of gloves of the next tier with new random stats",
      "On a miss: 1 of your 4 gloves comes back (random) and you get +1 guarantee point",
      "When the points are full (e.g. 30/30), press \"Claim All\" for sure next-tier gloves; extra points carry over",
      "A natural success keeps your points"};
  static const Lines MONSTERS = {
      "How monster card fusion works",
      "Put in 4 cards of the same tier from the same stage = 1 fuse (up to 100 cards = 25 fuses per press)",
      "15% success per fuse: you get 1 of your 4 monsters (random) at the next tier; 4 copies of one monster always give that monster",
      "On a miss: 1 of your 4 cards comes back (random) and you get +1 guarantee point",
      "When the points are full (e.g. 30/30), press \"Claim All\" for a sure next-tier monster card (random, from monsters you have found); extra points carry over",
      "A natural success keeps your points",
      "Auto Pick / Max / + leave 1 card of each monster for the Collection"};
  if (mode == "gear") return GEAR;
  if (mode == "gloves") return GLOVES;
  return mode == "monsters" ? MONSTERS : CARDS;
}

// What it says is what the dice do, should somebody change them.
Text as_it_is(const std::string& line) {
  const Value rules = fusion_rules::config();
  const std::string limit = std::to_string(rules["pity_limits"]["common"].whole());
  std::string words = text::replace(english(line).shown(), "15%", format::trimmed(100 * fusion_rules::chance(), 1) + "%");
  return exact(text::replace(words, "30/30", limit + "/" + limit));
}

}  // namespace

void open(Pages& game, Panel& page, const std::string& mode) {
  const Lines& all = lines(mode);
  std::vector<Text> said;
  for (size_t i = 1; i < all.size(); i++) said.push_back(as_it_is(all[i]));
  help_card(game, page, NAME, english(all[0]), said);
}

}  // namespace combine_help
