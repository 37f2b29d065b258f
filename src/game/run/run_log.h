// For those who balance the game: while it runs from its project's folder, every finished run adds a line to build/run-log/runs.jsonl.
#pragma once
#include <string>

class Game;

namespace run_log {

void record(const Game& game, bool won);        // just before the run ends
std::string& test_account();                    // who balances may name whose runs these are; then they are noted whoever plays

}  // namespace run_log
