#include "game/rules/fusion_picks.h"
#include <algorithm>
#include <unordered_map>
#include <unordered_set>
#include "game/rules/fusion_rules.h"

namespace fusion_picks {
namespace {

using fusion_rules::FUSE;
using Ids = std::vector<std::string>;
using Counts = std::unordered_map<std::string, size_t>;

Ids ids_of(const Value& list) {
  Ids ids;
  ids.reserve(list.size());
  for (const auto& id : list.items()) ids.push_back(id.text());
  return ids;
}
Value list_of_ids(const Ids& ids) { return Value::list({ids.begin(), ids.end()}); }

size_t whole_fuses(size_t entries) { return entries / FUSE * FUSE; }
size_t cap(const std::string& mode) { return size_t(fusion_rules::max_per_fuse(mode)); }
size_t copies(const Value& list, const std::string& id) {
  return size_t(std::count_if(list.items().begin(), list.items().end(), [&](const Value& one) { return one.text() == id; }));
}

// The entries of a kind, one after the other; the kinds in any order.
Ids grouped(const Ids& chosen, Random& random) {
  Ids kinds;
  Counts count;
  for (const auto& id : chosen) if (count[id]++ == 0) kinds.push_back(id);
  random.shuffle(kinds);
  Ids all;
  for (const auto& id : kinds) all.insert(all.end(), count[id], id);
  return all;
}

}  // namespace

Value auto_pool(const std::string& mode, const Value& available) {
  if (mode != "monsters") return available;
  std::unordered_set<std::string> kept;
  Value spare = Value::list();
  for (const auto& id : available.items()) if (!kept.insert(id.text()).second) spare.push(id);
  return spare.size() < FUSE ? available : spare;
}

Value pick_pool(const Value& state, const std::string& mode, const Value& available) {
  if (mode != "gear" && mode != "gloves") return auto_pool(mode, available);
  Value plain = Value::list();
  for (const auto& uid : available.items()) if (state["gear"][uid.text()]["level"].whole() == 0) plain.push(uid);
  return plain;
}

Value fill(const Value& selected, const Value& pool, size_t target) {
  Counts taken;
  for (const auto& id : selected.items()) taken[id.text()]++;
  Ids longer = ids_of(selected);
  for (const auto& id : pool.items()) {
    if (longer.size() >= target) break;
    if (auto already = taken.find(id.text()); already != taken.end() && already->second > 0) already->second--;
    else longer.push_back(id.text());
  }
  longer.resize(std::max(selected.size(), whole_fuses(longer.size())));
  return list_of_ids(longer);
}

Value spread(const Value& pool, size_t target, Random& random) {
  Counts seen;
  Ids chosen, further;
  for (const auto& id : pool.items()) (seen[id.text()]++ < SAME_CARD_CAP ? chosen : further).push_back(id.text());
  random.shuffle(chosen);
  random.shuffle(further);
  chosen.insert(chosen.end(), further.begin(), further.end());
  chosen.resize(whole_fuses(std::min(target, pool.size())));

  const Ids in_groups = grouped(chosen, random);
  const size_t fuses = chosen.size() / FUSE;
  Ids laid_out;
  for (size_t fuse = 0; fuse < fuses; fuse++)
    for (size_t stack = 0; stack < FUSE; stack++) laid_out.push_back(in_groups[stack * fuses + fuse]);
  return list_of_ids(laid_out);
}

Value press(const Value& selected, const Value& available, const std::string& mode, const std::string& id) {
  if (selected.size() >= cap(mode) || copies(selected, id) >= copies(available, id)) return take_back(selected, id);
  Value longer = selected.is_list() ? selected : Value::list();
  longer.push(id);
  return longer;
}

Value take_back(const Value& selected, const std::string& id) {
  Value shorter = selected;
  for (size_t i = 0; i < selected.size(); i++) {
    if (selected[i].text() != id) continue;
    shorter.erase(i);
    break;
  }
  return shorter;
}

Value less(const Value& selected) {
  Ids ids = ids_of(selected);
  ids.resize(ids.empty() ? 0 : whole_fuses(ids.size() - 1));
  return list_of_ids(ids);
}

Value more(const Value& selected, const Value& pool, const std::string& mode) {
  return fill(selected, pool, std::min(cap(mode), whole_fuses(selected.size()) + FUSE));
}

Value most(const Value& selected, const Value& pool, const std::string& mode, Random& random) {
  return selected.empty() ? pick_anew(pool, mode, random) : fill(selected, pool, cap(mode));
}

Value pick_anew(const Value& pool, const std::string& mode, Random& random) { return spread(pool, cap(mode), random); }

std::array<Stack, 4> altar(const Value& selected) {
  std::array<Stack, 4> stacks;
  for (size_t column = 0; column < FUSE; column++) {
    Counts count;
    size_t highest = 0;
    for (size_t i = column; i < selected.size(); i += FUSE) highest = std::max(highest, ++count[selected[i].text()]);
    for (size_t i = column; i < selected.size(); i += FUSE) {
      if (stacks[column].id.empty() && count[selected[i].text()] == highest) stacks[column].id = selected[i].text();
      stacks[column].count++;
    }
  }
  return stacks;
}

}  // namespace fusion_picks
