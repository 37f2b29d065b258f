// Tells of some weeks in the life of an account, a line of JSON for each day:
//   road {"days": 21, "minutes": 40, "seed": 7, "online": true, "choices": "good"}
// "keeps_time": true plays so many minutes and no more; "uses": "gems book" leaves all other pages alone (account.h); rehearsal.h
// says what there is to how they fight.
// With "keeps": "folder" it leaves their record there, as it was before the first win of each difficulty.
#include <iostream>
#include "balance/account.h"
#include "base/edition.h"
#include "base/json.h"
#include "base/package.h"
#include "game/hub/game.h"

int main(int count, char** words) {
  edition().test_mode = true;     // no player's record is touched
  package::open(words[0]);
  const Value wish = count > 1 ? json::read_object(words[1]) : Value::dict();
  const Own<Game> game = make<Game>();
  Account::Habits habits;
  habits.minutes = wish["minutes"].real(habits.minutes);
  habits.seed = uint64_t(wish["seed"].whole(1));
  habits.online = wish["online"].flag();
  habits.keeps_time = wish["keeps_time"].flag();
  habits.uses = wish["uses"].text();
  rehearsal::read_hands(habits.fights, wish);
  habits.keeps = wish["keeps"].text();
  Account account(*game, habits);
  for (int64_t day = 0; day < wish["days"].whole(21); day++) std::cout << json::write(account.day()) << std::endl;
}
