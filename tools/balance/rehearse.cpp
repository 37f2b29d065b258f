// Plays runs without a window for the balance report: reads one as a line of JSON, answers how it ended as another.
//   {"hero": "jane", "tier": "sr", "enhancement": 3, "modifiers": [{"stat": "atk", "operation": "percent", "value": 0.5}],
//    "stage": "stage_02", "floor": 1, "seed": 7, "hunt": false, "monster_hp": 1, "choices": "good"}
// rehearsal.h says what else there is to how somebody plays.
#include <iostream>
#include "base/edition.h"
#include "base/files.h"
#include "base/json.h"
#include "base/package.h"
#include "game/hub/game.h"
#include "game/rules/player_profile.h"
#include "balance/rehearsal.h"

namespace {

rehearsal::Run read(Game& game, const Value& line) {
  rehearsal::Run run;
  run.hero = line["hero"].text(run.hero);
  run.stage = line["stage"].text(run.stage);
  run.floor = int(line["floor"].whole(1));
  run.hunt = line["hunt"].flag();
  run.seed = uint64_t(line["seed"].whole(1));
  run.more = modifiers_of(line["modifiers"]);
  run.monster_hp = line["monster_hp"].real(1);
  run.active_waves = int(line["active_waves"].whole(rehearsal::WAVES));
  rehearsal::read_hands(run, line);
  if (line.has("record")) {
    game.profile->state = json::read_object(files::read(line["record"].text()).value_or(""));
    run.hero = game.profile->state["active_hero_id"].text();
    return run;
  }
  game.profile->state = PlayerProfile::fresh();
  game.profile->state.set("cards", run.hero, dict_of(line["tier"].text("uncommon"), 1));
  game.profile->state.set("enhancement", run.hero, line["enhancement"].whole());
  return run;
}

template <class Numbers> Value list(const Numbers& numbers) {
  Value all = Value::list();
  for (double number : numbers) all.push(number);
  return all;
}

Value write(const rehearsal::Outcome& end) {
  Value line = dict_of("won", end.won, "wave", end.wave, "seconds", end.seconds, "level", end.level, "kills", end.kills);
  line.set("iron", end.iron);
  line.set("least_health", end.least_health);
  line.set("least_of_wave", list(end.least_of_wave));
  line.set("fell", list(end.fell));
  line.set("fell_to_boss", list(end.fell_to_boss));
  line.set("blow", end.blow);
  line.set("rush", list(end.rush));
  line.set("met", list(end.met));
  line.set("quiet", list(end.quiet));
  line.set("grown_after", end.grown_after);
  line.set("upgrades", end.upgrades);
  line.set("struck_after", end.struck_after);
  line.set("boss_times", list(end.boss_times));
  line.set("hunted", end.hunted);
  return line;
}

}  // namespace

int main(int, char** words) {
  edition().test_mode = true;     // no player's record is touched
  package::open(words[0]);
  const Own<Game> game = make<Game>();
  for (std::string line; std::getline(std::cin, line);) std::cout << json::write(write(rehearsal::play(*game, read(*game, json::read_object(line))))) << std::endl;
}
