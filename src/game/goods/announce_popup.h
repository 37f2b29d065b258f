// Short news at the top of the screen, and notices of the staff that wait for a tap. One queue for the whole game.
#pragma once
#include <functional>
#include <string>
#include <string_view>
#include "base/value.h"

class Game;

namespace announce_popup {

enum class Kind { STAFF, GUILD, RARE, ACHIEVEMENT, BUFF };  // a guild's buff: one after the other

void announce(Game& game, Kind kind, const std::string& title, const std::string& body = {}, const std::string& who = {}, bool chat_line = true);
void achievement(Game& game, int count);                            // so many rewards can be claimed now
void rare_drops(Game& game, const Value& rewards, std::string_view source = {});  // the player's own; source: "pack", "fusion", "box"
void remote_rare(Game& game, const std::string& who, const Value& card, const std::string& line_text);
void check_staff(Game& game);                                       // the shipped notices that were not seen yet
void ensure(Game& game);                                            // that there is somewhere to show them; each of these sees to it
std::string source_text(std::string_view source, int count = 1);
std::string card_words(const Game& game, const Value& card);        // "[Jane · SSR] from pack x10"; empty for one that nobody knows

// The chat takes announcements as lines too, once it is there.
struct ChatLine { std::string channel, who, text; };
void set_chat(std::function<void(Game&, const ChatLine&)> post);

}  // namespace announce_popup
