// The game's way to its server. Every request gets an answer, every answer sets the clock, and here is kept who is signed
// in, the newest record that the server has sent, and whether the player has to wait.
//
//   Value reply = co_await client.post("/mail/send", letter);
//   if (reply.has("error")) …
//   client.take(reply);            // at any time: a record in it is taken when it is newer
//
// It lives as long as the main scene. Whoever waits for a reply when it goes ends as well, and guards in there run.
#pragma once
#include <memory>
#include <optional>
#include <string>
#include "engine/tree/node.h"
#include "game/online/server_address.h"
#include "game/rules/player_profile.h"

class Game;
class PleaseWait;
class Transactions;

class OnlineClient : public Node, public OnlineLink {
 public:
  explicit OnlineClient(Game& game);
  ~OnlineClient() override;

  ServerAddress address;
  double patience = 15;                         // seconds for a request

  // The server's JSON object. What went wrong is its `error`, with `http_status` when the server refused.
  TaskOf<Value> post(std::string path, Value payload = Value::dict());
  TaskOf<Value> get(std::string path);
  // What a proxy or another program may answer in the server's place: a reply that lacks what has to be in it.
  static Value with(const char* part, Value::Kind kind, Value reply);  // the reply, or an error

  // ---- who is signed in ----
  std::string token, player_id;
  bool connected() const;
  // From now on the server owns the record. `profile` is the answer to GET /profile.
  void sign_in(const std::string& token, const std::string& player_id, const Value& profile);
  Signal<bool> signed_out;                      // by the server; true: somebody signed in on another screen
  Signal<> setup_owed;                          // the server wants the first set-up first

  // ---- the record ----
  void take(const Value& reply);
  void take_back_to(const Value& reply);        // also an older one: what the server says when asked for it
  TaskOf<Value> record();                       // asks for it; without one in it, the reply is an error
  TaskOf<bool> renew();                         // asks for it and takes it; true when it came
  Task refresh_profile();                       // the same, and the camp opens with it; the player reads what goes wrong
  void start_over(const Value& reply);          // with this record, in the camp
  void show(const Value& state);                // what rules and pages read; a press looks at older ones on its way
  void show_newest();
  int64_t revision() const { return revision_; }
  const Value& newest() const { return newest_; }  // the record, as the server has sent it
  static bool mail_waiting(const Value& mail);  // for the player: something to take out, or to read
  void set_waiting_mail(int count) { waiting_mail_ = count; }
  bool tester() const { return tester_; }

  std::string run_id;                           // of the last run that the server has begun, until it is given up

  // ---- one thing at a time ----
  // While one lives, no press and no other turn begins, and the player sees that the game waits.
  class Turn {
   public:
    explicit Turn(OnlineClient& client);
    ~Turn();
    Turn(const Turn&) = delete;

   private:
    Handle<OnlineClient> client_;
    std::unique_ptr<PleaseWait> wait_;
  };

  Transactions& transactions() { return *transactions_; }

  // ---- what rules see (OnlineLink) ----
  Value transact(const std::string& operation, const Value& arguments) override;
  void perform(Action action, bool queue_if_busy = false) override;
  void perform_in_a_row(Action action) override;
  double server_now() const override;
  int waiting_mail() const override { return waiting_mail_; }
  bool busy() const override;

 protected:
  void enter() override;
  void leave() override;

 private:
  TaskOf<Value> request(std::string method, std::string path, std::string body);
  void kick(bool elsewhere);

  Game& game_;
  Value newest_;
  int64_t revision_ = 0;
  bool tester_ = false;
  int waiting_mail_ = 0, turns_ = 0;
  Own<Transactions> transactions_;
};
