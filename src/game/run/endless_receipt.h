// What an endless run has brought, kept in a small file from its first card on: the camp shows it after the run, also when the
// game ended in the middle of it. Kills that could not be claimed yet stand there too, and are claimed from there.
#pragma once
#include <cstdint>
#include <string>
#include <vector>
#include "base/geometry.h"
#include "base/value.h"

class Game;
class Node;
struct MonsterCard;

namespace endless_receipt {

void write(const Game& game, bool left = false);  // nothing when it is no endless run
void close(Game& game);                         // the player leaves it
bool owes(const Game& game);                    // something has not reached the player's record yet
void show_last(Game& game);                     // in the camp; once

// ---- cards, as lists show them ----
struct Entry { std::string monster, tier; int64_t count; };
Value counted(const std::vector<MonsterCard>& cards);  // {monster: {tier: how many}}
std::vector<Entry> entries(const Value& counted);      // the highest tier first
void add_row(Game& game, Node& page, Rect at, const std::vector<Entry>& cards);

}  // namespace endless_receipt
