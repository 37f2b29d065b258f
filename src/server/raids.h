// Sixty seconds against a boss who cannot fall. Against the world boss everybody's damage of the day counts together, against a
// guild's boss that of its members in the week.
#pragma once
#include "server/service.h"

namespace raids {

void prepare(Service& service);
void describe(Service& service, const std::string& player, Value& status);
int fights(Service& service, const std::string& player, const std::string& kind, const std::string& day);  // that were reported
Value own_score(Service& service, const std::string& player, const std::string& guild, const std::string& week);  // {damage, last, tries}

Value start(Service& service, const std::string& player, const Value& payload);
Value finish(Service& service, const std::string& player, const Value& payload);
Value claim(Service& service, const std::string& player, const Value& payload);

}  // namespace raids
