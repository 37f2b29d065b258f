#include "game/rules/local_scores.h"
#include <algorithm>
#include <cmath>
#include "base/text.h"
#include "game/rules/player_profile.h"

namespace local_scores {
namespace {

constexpr const char *BY_STAGE = "local_boss_leaderboard", *ALL_STAGES = "local_leaderboard";

bool better(const Value& a, const Value& b) {
  if (a["damage"].real() != b["damage"].real()) return a["damage"].real() > b["damage"].real();
  return text::lower(a["name"].text()) < text::lower(b["name"].text());
}

// As it stands on a board. Many never choose a name.
std::string line_name(const std::string& player_name) {
  const std::string name = text::left(text::trim(player_name), LONGEST_NAME);
  return name.empty() ? "Player" : name;
}

// The place of a name on a board; its size when it has none.
size_t place_of(const Value& board, const std::string& name) {
  const std::string wanted = text::lower(name);
  size_t place = 0;
  while (place < board.size() && text::lower(board[place]["name"].text()) != wanted) place++;
  return place;
}

// The board with this score on it, its best lines first.
Value with(const Value& board, const Value& score) {
  std::vector<Value> lines(board.items().begin(), board.items().end());
  const size_t place = place_of(board, score["name"].text());
  if (place < lines.size()) lines[place] = score; else lines.push_back(score);
  std::sort(lines.begin(), lines.end(), better);
  lines.resize(std::min(lines.size(), MOST_LINES));
  return Value::list(std::move(lines));
}

// Puts the score on the board that stands at this way in the record.
template <class... Way>
bool add(PlayerProfile& profile, const Value& board, const std::string& player_name, const std::string& hero_id, double damage, const Way&... way) {
  if (!std::isfinite(damage) || damage < 0) return false;
  const std::string name = line_name(player_name);
  const size_t place = place_of(board, name);
  if (place < board.size() && board[place]["damage"].real() >= damage) return true;
  const Value previous = profile.state;
  profile.state.set(way..., with(board, dict_of("name", name, "hero_id", hero_id, "damage", damage)));
  return profile.commit(previous);
}

Value list_or_empty(const Value& board) { return board.is_list() ? board : Value::list(); }

}  // namespace

Value entries_stage(const Value& state, const std::string& stage_id) { return list_or_empty(state[BY_STAGE][stage_id]); }
Value entries(const Value& state) { return list_or_empty(state[ALL_STAGES]); }

double best_stage(const Value& state, const std::string& stage_id, const std::string& player_name) {
  const Value board = entries_stage(state, stage_id);
  return board[place_of(board, line_name(player_name))]["damage"].real();
}

bool record_stage(PlayerProfile& profile, const std::string& stage_id, const std::string& player_name, const std::string& hero_id, double damage) {
  return !stage_id.empty() && add(profile, entries_stage(profile.state, stage_id), player_name, hero_id, damage, BY_STAGE, stage_id);
}

bool record(PlayerProfile& profile, const std::string& player_name, const std::string& hero_id, double damage) {
  return add(profile, entries(profile.state), player_name, hero_id, damage, ALL_STAGES);
}

}  // namespace local_scores
