// For those who balance the game: while it runs from its project's folder, every finished run adds a line to build/run-log/runs.jsonl.
#pragma once

class Game;

namespace run_log {

void record(const Game& game, bool won);        // just before the run ends

}  // namespace run_log
