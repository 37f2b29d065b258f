#include "game/social/chat.h"
#include <algorithm>
#include <set>
#include "base/clocks.h"
#include "base/edition.h"
#include "base/frame.h"
#include "base/module_state.h"
#include "base/text.h"
#include "base/typed_text.h"
#include "game/goods/announce_popup.h"
#include "game/goods/player_name.h"
#include "game/hub/game.h"
#include "game/online/online_client.h"
#include "game/online/server_words.h"
#include "game/rules/game_clock.h"
#include "game/rules/guild_rules.h"
#include "game/rules/player_profile.h"
#include "game/settings/user_settings.h"
#include "game/social/social_client.h"

namespace chat {
namespace {

constexpr size_t MOST_LINES = 100, MOST_KNOWN = 1000;
constexpr size_t MOST_WORDS = 300, MOST_NAME = 40;  // characters that are shown of what the server sends
constexpr double STILL_NEWS = 300;                  // seconds: older cards are not announced

struct Post {
  std::string account;          // whose history this is
  int64_t last_id = 0, numbers = 0;
  std::set<int64_t> known;      // ids that were taken over
  bool polling = false, pushed = false, lost = false;
  struct { std::string words; int64_t since = 0; } unsure;  // sent after that line, but nobody knows whether it arrived
  std::map<std::string, double> silenced;                   // by their UIDs: what is still on its way is not heard, either
};
ModuleState<Room> the_room;
ModuleState<Post> the_post;

using typed_text::one_line;

Line read(const Value& message) {
  Line line;
  const std::string& channel = message["channel"].text();
  for (const char* known : CHANNELS) if (channel == known) line.channel = known;
  line.who = one_line(message["who"].text(), MOST_NAME);
  line.text = one_line(message["text"].text(), MOST_WORDS);
  line.to = one_line(message["to"].text(), MOST_NAME);
  line.at = message["at"].real();
  line.id = message["id"].whole();
  line.uid = message["uid"].id();
  line.to_uid = message["to_uid"].id();
  line.tag = message["tag"].text();
  line.to_tag = message["to_tag"].text();
  line.rare = text::lower(message["card"]["tier"].text());
  line.mine = message["mine"].flag();
  return line;
}

// ---- the history ----

void add(Line line) {
  auto& lines = the_room->lines;
  line.number = ++the_post->numbers;
  lines.push_back(std::move(line));
  if (lines.size() > MOST_LINES) lines.erase(lines.begin(), lines.end() - MOST_LINES);
  the_room->changes++;
}

template <class F> void drop(F goes) {
  if (std::erase_if(the_room->lines, goes)) the_room->changes++;
}

void announce(Game& game, const Value& message) {
  if (!message["card"].is_dict() || message["mine"].flag() || std::abs(message["at"].real() - game_clock::now()) >= STILL_NEWS) return;
  announce_popup::remote_rare(game, one_line(message["who"].text(), MOST_NAME), message["card"], one_line(message["text"].text(), MOST_WORDS));
}

// News of a card are told in the reader's own language.
Value in_own_words(const Game& game, Value message) {
  const std::string words = announce_popup::card_words(game, message["card"]);
  if (!words.empty()) message.set("text", words);
  return message;
}

void merge(const Value& message) {
  const int64_t id = message["id"].whole();
  if (id <= 0 || !the_post->known.insert(id).second) return;
  Line line = read(message);
  // It had arrived, though its answer was lost: it must not be sent again.
  const std::string& unsure = the_post->unsure.words;
  if (line.mine && !unsure.empty() && line.text == one_line(unsure, MOST_WORDS)) {
    if (the_room->draft == unsure) the_room->draft.clear();
    the_post->unsure = {};
  }
  if (!line.text.empty()) add(std::move(line));
}

void forget_old_ids() {
  if (the_post->known.size() <= MOST_KNOWN) return;
  the_post->known.clear();
  for (const Line& line : the_room->lines) if (line.id) the_post->known.insert(line.id);
}

// ---- sending ----

bool leads_guild(const Game& game) {
  const Value& status = SocialClient::status(game);
  return guild_rules::leads(status["guild"], status["player_id"].id());
}

// "/notice Raid at six": an announcement, made here.
bool command(Game& game, const std::string& words) {
  const size_t blank = words.find(' ');
  const std::string order = words.substr(0, blank), rest = blank == std::string::npos ? "" : text::trim(words.substr(blank));
  if (rest.empty()) return false;
  if (order == "/notice" && the_room->channel == "Guild" && (edition().developer || leads_guild(game))) {
    const std::string who = player_name(game, "You");
    announce_popup::announce(game, announce_popup::Kind::GUILD, rest, "— " + who, who);
    return true;
  }
  if (order != "/staff" || !edition().developer) return false;
  announce_popup::announce(game, announce_popup::Kind::STAFF, rest, "", "Trelvo!");
  return true;
}

// Lines that the player said since then: an answer may be missed long after others have read the words.
bool was_heard(const std::string& channel, const std::string& words, int64_t since) {
  const auto& lines = the_room->lines;
  return std::any_of(lines.begin(), lines.end(), [&channel, said = one_line(words, MOST_WORDS), since](const Line& line) {
    return line.mine && line.number > since && line.channel == channel && line.text == said;
  });
}

// They are there again, unless the player writes something else by now, or to others: a whisper must not end up before everybody.
bool give_back(const std::string& channel, const std::string& words, const std::string& to) {
  const Room& room = *the_room;
  if (!room.draft.empty() || room.channel != channel || (channel == "Whisper" && room.whisper_to != to)) return false;
  the_room->draft = words;
  return true;
}

void notice(const std::string& channel, const std::string& words) {
  Line line;
  line.channel = channel;
  line.text = one_line(words, MOST_WORDS);
  line.at = clocks::unix_time();
  line.notice = true;
  add(line);
}

std::string poll_path() { return "/chat/poll?after=" + std::to_string(the_post->last_id); }

Task send(OnlineClient& client, Game& game, std::string channel, std::string words, std::string to) {
  const std::string account = client.player_id;
  const bool again = the_post->unsure.words == words;
  const int64_t since = again ? the_post->unsure.since : the_post->numbers;
  bool answered = false;
  Guard signed_out([&answered, channel, words, to, since] { if (!answered && give_back(channel, words, to)) the_post->unsure = {words, since}; });
  Value reply;
  if (again) {                                         // what has arrived is not said twice
    const std::string path = poll_path();
    Value news = co_await client.get(path);
    reply = OnlineClient::with("messages", Value::LIST, news);
    if (account == the_post->account) take(game, reply);
  }
  const bool arrived = again && was_heard(channel, words, since);
  if (!arrived && !reply.has("error")) {
    const Value line = dict_of("channel", channel, "text", words, "to", to);
    reply = co_await client.post("/chat/send", line);
  }
  answered = true;
  if (arrived || account != the_post->account) co_return;
  const bool unsure = again || !reply.has("http_status");
  if (reply.has("error")) {
    if (unsure && was_heard(channel, words, since)) co_return;
    if (unsure) the_post->unsure = {words, since};
    std::string reason = server_words::friendly(reply["error"].text());
    if (!give_back(channel, words, to)) reason += "  ·  " + fill(both("It may not have been sent: %s", "ข้อความนี้อาจยังไม่ได้ส่ง: %s"), words).shown();
    notice(channel == "All" ? "System" : channel, reason);  // the tabs of guild and whispers show nothing else
  } else if (reply["system"].is_text()) {
    notice(channel, reply["system"].text());
  } else if (reply["message"].is_dict()) {
    merge(reply["message"]);
  }
}

}  // namespace

Room& room() { return *the_room; }
int64_t last_id() { return the_post->last_id; }
void set_pushed(bool pushed) {
  the_post->pushed = pushed;
  if (pushed) the_post->lost = false;
}

bool online(const Game& game) { return game.online_client && game.online_client->connected(); }

Reach reach(const Game& game) {
  if (!online(game)) return Reach::DEVICE;
  return the_post->lost ? Reach::LOST : Reach::SERVER;
}

bool shows(const Line& line, const Game& game) { return line.rare.empty() || game.settings->shows_rare(line.rare); }

void post(const std::string& channel, const std::string& who, const std::string& words, const std::string& to) {
  Line line;
  line.channel = channel;
  line.who = one_line(who, MOST_NAME);
  line.text = one_line(words, MOST_WORDS);
  line.to = one_line(to, MOST_NAME);
  line.at = clocks::unix_time();
  add(line);
}

void forget(const std::string& uid) {
  constexpr double ON_ITS_WAY = 15;                    // seconds
  the_post->silenced[uid] = clocks::running() + ON_ITS_WAY;
  drop([&uid](const Line& line) { return line.id && line.uid == uid && !line.mine; });
}

void hear_again(const std::string& uid) { the_post->silenced.erase(uid); }

void link(const std::string& thing, Color tone) {
  std::string name = one_line(thing, MOST_WORDS);
  std::erase_if(name, [](char sign) { return sign == '[' || sign == ']'; });
  name = text::trim(name);
  if (name.empty()) return;
  Room& room = *the_room;
  room.things[name] = tone;
  room.expanded = true;
  const std::string longer = text::trim(room.draft + " [" + name + "]");
  if (text::length(longer) > size_t(LONGEST)) return;
  room.draft = text::length(longer) < size_t(LONGEST) ? longer + " " : longer;
}

Sent write(Game& game) {
  settle(game);
  Room& room = *the_room;
  const std::string words = text::trim(room.draft);
  if (one_line(words, MOST_WORDS).empty()) return Sent::NOTHING;
  if (words[0] == '/' && command(game, words)) {
    room.draft.clear();
    return Sent::AWAY;
  }
  if (room.channel == "System") room.channel = "All";  // nobody writes there
  const bool whispers = room.channel == "Whisper";
  if (whispers && room.whisper_to.empty()) return Sent::TO_WHOM;
  const std::string channel = room.channel, to = whispers ? room.whisper_to : "";
  room.draft.clear();
  if (!online(game)) {
    post(channel, player_name(game, "You"), words, to);
    room.lines.back().mine = true;
    return Sent::AWAY;
  }
  // A press may run again with the server's answers; what is said is said once.
  at_frame_end(*game.online_client, [&client = *game.online_client, &game, channel, words, to] { send(client, game, channel, words, to); });
  return Sent::AWAY;
}

// Announcements belong to the device. All else belongs to who was here, and goes with them.
void settle(Game& game) {
  if (!online(game) || game.online_client->player_id == the_post->account) return;
  const bool first = the_post->account.empty();
  the_post->account = game.online_client->player_id;
  the_post->last_id = 0;
  the_post->known.clear();
  the_post->unsure = {};
  the_post->silenced.clear();
  the_post->lost = false;
  drop([first](const Line& line) { return line.id || (!first && (line.channel != "System" || line.notice)); });
  if (first) return;
  the_room->draft.clear();
  the_room->whisper_to.clear();
}

Task poll(OnlineClient& client, Game& game) {
  settle(game);
  if (!online(game) || the_post->polling || the_post->pushed) co_return;
  the_post->polling = true;
  Guard free([] { the_post->polling = false; });       // also when the player signs out meanwhile
  const std::string account = client.player_id, path = poll_path();
  Value reply = co_await client.get(path);
  if (account != the_post->account) co_return;
  the_post->lost = !take(game, reply);
}

bool take(Game& game, const Value& news) {
  if (news.has("error") || !news["messages"].is_list()) return false;
  const bool live = the_post->last_id > 0;             // what was there before the player came is no news
  for (const Value& message : news["messages"].items()) {
    const auto silenced = the_post->silenced.find(message["uid"].id());
    if (silenced != the_post->silenced.end() && clocks::running() < silenced->second && !message["mine"].flag()) continue;
    if (live && !the_post->known.contains(message["id"].whole())) announce(game, message);
    merge(in_own_words(game, message));
    the_post->last_id = std::max(the_post->last_id, message["id"].whole());
  }
  std::set<int64_t> hidden;
  for (const Value& id : news["hidden"].items()) hidden.insert(id.whole());
  if (!hidden.empty()) drop([&hidden](const Line& line) { return line.id && hidden.contains(line.id); });
  the_post->last_id = std::max(the_post->last_id, news["last"].whole());
  forget_old_ids();
  return true;
}

}  // namespace chat
