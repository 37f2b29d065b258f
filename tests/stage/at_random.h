// Operations with arguments that may well be accepted, and the goods to pay for them: for walks through all rules.
#pragma once
#include <gtest/gtest.h>
#include "base/package.h"
#include "base/text.h"
#include "game/rules/boss_parts.h"
#include "game/rules/collection_rules.h"
#include "game/rules/expedition_rules.h"
#include "game/rules/farm_rules.h"
#include "game/rules/fusion_rules.h"
#include "game/rules/gem_rules.h"
#include "game/rules/inventory_rules.h"
#include "game/rules/market_rules.h"
#include "game/rules/monster_cards.h"
#include "game/rules/operations.h"
#include "game/rules/player_look.h"
#include "game/rules/progression_rules.h"
#include "game/rules/weekly_rules.h"
#include "stage/fixture.h"

// Turns the argument words of an operation into values drawn by chance: arguments() goes through
// the words, and argument() finds for each one something that the player's state, the content or
// the rules' own tables offer. gifts() writes goods and counters straight into the state, so that
// more of those values can be accepted; neither carries out an operation. The draws come from the
// one Random handed in. With a server, listings and most run reports name what that server holds;
// without one they fall back on fixed names.
class AtRandom {
 public:
  // The server is the one whose runs and listings arguments name; none: a game of one's own.
  AtRandom(Random& random, const Value& content, const operations::ServerSide* server = nullptr)
    : random_(random), content_(content), server_(server) {}

  // For an operation; now and then something that no caller would send.
  Value arguments(const PlayerProfile& profile, const operations::Operation& operation) {
    Value list = Value::list();
    // Empty pieces of the split give no value, so the list has one entry for each word, in the
    // order of the words.
    for (const auto& word : text::split(operation.arguments, " "))
      if (!word.empty()) list.push(random_.chance(0.05) ? nonsense() : argument(profile, word));
    return list;
  }

  // Something that may well be accepted, for each word that operations use for their arguments.
  Value argument(const PlayerProfile& profile, const std::string& word) {
    const auto& state = profile.state;
    // Half the time an owned hero, which needs at least one in that list; otherwise one from the
    // content, owned or not.
    if (word == "hero")
      return random_.chance(0.5) ? state["owned_heroes"][random_.whole(0, int64_t(state["owned_heroes"].size()) - 1)]
                                 : name_in(content_["heroes"]);
    if (word == "gear") return name_in(state["gear"]);
    if (word == "slot") return random_.pick(gear::SLOTS);
    // Index 0 to 5 here, while a quote further down draws its tier from 0 to 4 only.
    if (word == "tier") return tiers::ALL[size_t(random_.whole(0, 5))];
    if (word == "flag") return random_.chance(0.5);
    // Small counts come up more often, as they are easier to pay for; 0 is possible in both
    // ranges.
    if (word == "count") return random_.chance(0.6) ? random_.whole(0, 12) : random_.whole(0, 1100);
    if (word == "dig") return random_.chance(0.5) ? 1 : 10;
    if (word == "level") return random_.chance(0.3) ? 0 : random_.whole(0, 52);
    if (word == "index") return random_.whole(0, 16);
    if (word == "floor") return random_.whole(1, 5);
    if (word == "step") return random_.pick(weekly_rules::MILESTONES);
    // Steps of 20, from 0 to 120.
    if (word == "points") return 20 * random_.whole(0, 6);
    if (word == "stage") return name_in(content_["stages"]);
    if (word == "exchange") return random_.pick(inventory_rules::EXCHANGES).id;
    // Among these are spaces around a name, letters of several bytes and a line break inside.
    if (word == "name") return random_.pick(std::vector<const char*>{"Nong", " Somchai ", "น้องแมว", "Eleven chars", "a\nb", "Mo"});
    if (word == "background") return random_.pick(player_look::BACKGROUNDS).id;
    if (word == "kills") return random_.chance(0.9) ? 200 : random_.whole(0, 6000);
    if (word == "day") return progression_rules::day();
    if (word == "played") return random_.whole(0, 3);
    if (word == "price") return random_.whole(1, 60);
    if (word == "hours") return random_.chance(0.9) ? random_.pick(market_rules::DURATIONS).hours : 5;
    // The word itself names the kind of goods to ask for, and these entries carry their id under
    // "key".
    if (word == "material" || word == "produce" || word == "boss_part") return id_in(market_rules::available(state, word), "key");
    if (word == "listing") return server_ ? id_in(server_->market["listings"]) : Value("1");
    if (word == "report") return report();
    if (word == "offer") return random_.pick(std::vector<const char*>{"tickets_10", "tickets_55", "pick_axes_10", "no such offer"});
    if (word == "item") return name_in(inventory_rules::catalog());
    if (word == "mail") return id_in(state["mail"]);
    if (word == "receipt") return id_in(state["card_receipts"]);
    if (word == "quest")
      return random_.chance(0.5) ? Value(random_.pick(progression_rules::QUESTS).id) : Value(random_.pick(weekly_rules::QUESTS).id);
    if (word == "mode") return random_.pick(fusion_rules::MODES);
    // The two places are drawn apart from each other, so they can be the same one, such as 3 and
    // 3.
    if (word == "places") return random_.chance(0.5) ? list_of(0) : list_of(random_.whole(0, 5), random_.whole(0, 5));
    if (word == "gem") return id_in(gem_rules::all());
    if (word == "monster") return id_in(monster_cards::catalog());
    if (word == "entry") return id_in(collection_rules::entries());
    // Drawn by entry, so a category with many entries comes up more often than one with few.
    if (word == "category") return id_in(collection_rules::entries(), "category");
    if (word == "talent") return name_in(package::document("data/talents.json")["nodes"]);
    if (word == "achievement") return random_.pick(std::vector<const char*>{"heroes_0", "heroes_1", "heroes_01", "level_0", "power_0", "power_1", "power_9"});
    if (word == "box") return random_.pick(std::vector<const char*>{"rare_sr", "ssr", "pending"});
    if (word == "command")
      return random_.pick(
          std::vector<const char*>{"sync", "buy_seed", "unlock", "sprinkler", "plant", "water", "harvest", "sell", "cook", "equip_food"});
    if (word == "crop_or_food") return random_.chance(0.6) ? name_in(farm_rules::config()["crops"]) : name_in(farm_rules::config()["foods"]);
    if (word == "quote") {
      // Mode and tier are drawn once and then used for the pool as well as for the quote, so that
      // the three belong together.
      const std::string mode(random_.pick(fusion_rules::MODES)), tier(tiers::ALL[size_t(random_.whole(0, 4))]);
      const Value pool = fusion_rules::pick_max(fusion_rules::available(profile, content_, mode, tier), mode);
      return fusion_rules::quote(profile, content_, mode, tier, pool);
    }
    // Fails the test but lets it go on with an empty value; an operation that brings a new word
    // needs a line above.
    ADD_FAILURE() << "no arguments are known for the word " << word;
    return {};
  }

  // So that the walk comes to the expensive things too; now and then a balance is just below its limit.
  void gifts(PlayerProfile& profile) {
    auto& state = profile.state;
    // About one balance in ten starts 0 to 20 below MOST, so that a gain of 21 is sure to go over
    // it.
    for (const char* key : {"coins", "tickets", "crystals", "iron", "diamonds", "pick_axes", "gem_fragments"})
      state.set(key, random_.chance(0.1) ? state_rules::MOST - random_.whole(0, 20) : random_.whole(0, 1'000'000));
    // The comma puts both changes under the one condition.
    if (random_.chance(0.3)) state.erase("market_license"), state.set("season_pass", "premium", false);  // sold once each
    const Value items = inventory_rules::catalog();
    // About a tenth of the items stand at the limit itself, where not even one more fits.
    for (const auto& [id, item] : items.entries()) state.set("item_inventory", id, random_.chance(0.1) ? state_rules::MOST : random_.whole(0, 50));
    const Value bosses = expedition_rules::bosses();
    for (const auto& boss : bosses.items()) state.set("materials", boss["material"].text(), random_.whole(0, 3));
    for (const auto& crop : farm_rules::config()["crops"].entries()) state.set("farm", "produce", crop.name, random_.whole(0, 100));
    // One tier for each hero that is drawn, owned or not; the number of cards can be 0.
    for (const auto& [hero, record] : content_["heroes"].entries())
      if (random_.chance(0.3)) state.set("cards", hero, std::string(random_.pick(tiers::ALL)), random_.whole(0, 6));
    const Value parts = boss_parts::parts();
    for (const auto& boss : boss_parts::boss_ids()) boss_parts::add(state, boss, parts[random_.whole(0, int64_t(parts.size()) - 1)].text(), 2);
    for (int i = 0; i < 10; i++) {
      monster_cards::add(state, id_in(monster_cards::catalog()).text(), std::string(random_.pick(tiers::ALL)), random_.whole(0, 9));
    }
    for (const char* counter : {"mission_runs", "kills", "draws", "hunts", "world"}) state.set("daily", counter, random_.whole(0, 2000));
    for (const char* counter : {"wins", "kills", "draws", "daily_claims"}) state.set("weekly", counter, random_.whole(0, 20'000));
    // The stage is drawn anew each time, so the five keys may belong to different stages: with
    // stage_01 drawn at i = 2 the key is "stage_01:3".
    for (int i = 0; i < 5; i++) state.set("stage_clears", argument(profile, "stage").text() + ":" + std::to_string(i + 1), random_.whole(0, 40));
    for (const auto& mode : fusion_rules::MODES)
      state.set("fusion_pity", fusion_rules::key(std::string(mode), argument(profile, "tier").text()), random_.whole(0, 99));
    // Comes before the levels below, so that these pieces can get one too. They are called g0, g1
    // and so on, and replace those of the same name from an earlier call.
    if (random_.chance(0.05)) fixture::give_gear(state, int(random_.whole(600, 640)));
    // An empty stash gives an empty uid, and without the check a level would be written under that
    // empty name. A piece may be drawn twice; then the later level stays.
    for (int i = 0; i < 9; i++) if (const std::string uid = name_in(state["gear"]).text(); !uid.empty()) state.set("gear", uid, "level", random_.whole(0, 20));
    Value sent = fixture::piece("hat", "sr", random_.bits());
    if (random_.chance(0.5)) sent.erase("common_options");  // from an older game
    // Each call adds one more mail. The uid of its gear is one of only 51, so the mails of several
    // calls can bring pieces with the same uid.
    state.push("mail", dict_of("id", "mail " + std::to_string(random_.bits()), "title", "", "body", "", "claimed", false, "rewards",
                               dict_of("tickets", random_.whole(0, 9), "mithril", 1), "attachments",
                               list_of(dict_of("kind", "gear", "uid", "sent " + std::to_string(random_.whole(0, 50)), "gear", sent))));
  }

 private:
  // Of the run that was started, or of another one.
  Value report() {
    const std::string run_id = server_ && random_.chance(0.9) ? server_->run["run_id"].text() : "another";
    // Event ids are the run's id with a fixed ending, so a second report of the same run repeats
    // them.
    const Value kills = dict_of("id", run_id + "_kills_0", "day", progression_rules::day(), "kills", random_.whole(0, 1000), "bosses", 0);
    const Value boss = dict_of("id", run_id + "_kill_7", "day", progression_rules::day(), "kills", 0, "bosses", 1, "crystals", 1'000'000);
    return dict_of("run_id", run_id, "won", random_.chance(0.8), "events", list_of(boss, kills), "hunt_damage", random_.real(0, 1e6));
  }

  // Each case has the same chance, one in eight. INT64_MAX is there for sums, which overflow as
  // soon as 1 is added to it.
  Value nonsense() {
    switch (random_.whole(0, 7)) {
      case 0: return Value();
      case 1: return -1;
      case 2: return INT64_MAX;
      case 3: return 1.5;
      case 4: return "";
      case 5: return "no such thing";
      case 6: return list_of(0, 0, "x");
      default: return dict_of("mode", "cards", "selected", list_of(1));
    }
  }

  template <class Dict>
  Value name_in(const Dict& dict) {
    // The range includes both ends, hence the size less one; an empty dict would ask for 0 to -1,
    // so it answers with an empty string instead.
    return dict.empty() ? Value("") : Value(dict.name_at(size_t(random_.whole(0, int64_t(dict.size()) - 1))));
  }
  Value id_in(const Value& list, const char* key = "id") { return list.empty() ? Value("") : list[random_.whole(0, int64_t(list.size()) - 1)][key]; }

  // Nothing is copied here: the generator, the content and the server must outlive this object.
  Random& random_;
  const Value& content_;
  const operations::ServerSide* server_;
};
