#include "game/fight/crafts.h"
#include "game/fight/bullet_looks.h"

namespace crafts {

const HeroCraft& of_hero(const std::string& id) {
  for (const HeroCraft* craft : heroes()) if (craft->id == id) return *craft;
  static const HeroCraft plain{.id = "", .look = &bullet_looks::PLAIN};
  return plain;
}

const SkillCraft* of_skill(const std::string& type) {
  for (const HeroCraft* hero : heroes()) {
    for (const SkillCraft* craft : hero->skills) if (craft && craft->type == type) return craft;
  }
  return nullptr;
}

}  // namespace crafts
