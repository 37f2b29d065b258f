// What a mail brings and the market trades: gear, farm produce, materials and boss parts. Names, checks and delivers one.
#pragma once
#include <cstdint>
#include <string>
#include "base/value.h"

namespace market_items {

Value materials();  // material id -> {bucket, name, icon}
int64_t count(const Value& state, const std::string& id);
bool add(Value& state, const std::string& id, int64_t quantity);
std::string kind(const Value& item);    // "gear", "produce", "material", "boss_part"
std::string title(const Value& item);   // in the player's language
std::string name_th(const Value& item); // in Thai whatever the language, without the level of gear
std::string icon(const Value& item);    // path of its picture
bool attachment_valid(const Value& item);
bool deliver(Value& state, const Value& item);  // into the record; does not save
void take_out(Value& state, const Value& item); // the other way, for what is held; gear by its `uid`

}  // namespace market_items
