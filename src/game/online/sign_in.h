// All ways in and out. Whoever signs in plays with the record that the server owns; the save on this device stays as it is,
// and the camp opens anew. What goes wrong is said on the sign-in page, or as a notice where that is not open.
//
// One way in at a time: while one is under way, the others do nothing. Each may stop to ask the player something.
#pragma once
#include <string>
#include "base/locale.h"
#include "base/value.h"
#include "engine/tree/node.h"

class Game;
class OnlineClient;

class SignIn : public Node {
 public:
  explicit SignIn(Game& game);

  // With the start of the game, and where somebody asks for their account: whoever was signed in here may go on, everybody else
  // meets the sign-in page. Who is in already sees what developers can do there (online_panel.h).
  Task open();
  void open_page();

  // ---- ways in ----
  Task with_password(std::string username, std::string password);
  Task with_new_account(std::string username, std::string password, std::string email);
  Task with_recovery_code(std::string code);
  Task as_guest();                                 // this device's guest, or a new one
  Task with_provider(std::string provider);        // "google" or "facebook", through the browser
  bool busy() const;
  bool stay;                                       // "Remember me": the next start finds them signed in

  Task sign_out();                                 // and back to the sign-in page

  // ---- what the server says ----
  TaskOf<Value> options();                         // which other ways in there are: {google, facebook, guest}
  Value offered = dict_of("google", true, "guest", true);  // its last answer, or what to expect
  TaskOf<Value> forgot_password(std::string email);
  TaskOf<Value> account();                         // whose it is, and what is still owed
  TaskOf<Value> find_player(std::string uid);      // as others may see them, or {error}
  void take_name(const std::string& called);       // as the device's settings and the camp show it

  // ---- who is signed in ----
  std::string uid;                                 // by which players find each other
  std::string kind;                                // "password", "guest", "google", "facebook", "social"
  bool left_a_game = false;                        // somebody has played on this device without an account, and their save is still there
  bool guest() const { return kind == "guest"; }

  // ---- for the ways in that are modules of their own ----
  // While one lives, a way in is under way.
  class Way {
   public:
    explicit Way(SignIn& sign_in) : sign_in_(sign_in) { sign_in_.ways_++; }
    ~Way() { sign_in_.ways_--; }
    Way(const Way&) = delete;

   private:
    SignIn& sign_in_;
  };
  Game& game() const { return game_; }
  OnlineClient& client() const;
  TaskOf<bool> reach_server();                     // false: there is none, and the player knows
  TaskOf<Value> ask(std::string path, Value payload);  // nothing can be pressed until the answer
  TaskOf<Value> ask_in(std::string path, Value payload);  // the same for a way in: with whether they stay
  enum Greeting { AT_ONCE, ASKED_FIRST };          // somebody who comes back with the start of the game is asked
  TaskOf<bool> let_in(Value answer, Greeting greeting = AT_ONCE);  // from the server's "yes" to the camp; false: they stay outside
  void say(Text words);
  Text take_message();                             // what was said while no page could show it

 private:
  Task take_way(std::string path, Value payload);
  TaskOf<Value> who_it_is();
  TaskOf<Value> record();
  TaskOf<bool> resume();
  TaskOf<bool> resume_by_token(Value known);
  TaskOf<bool> go_in(Value who, Value profile, Greeting greeting, bool anew);
  TaskOf<bool> claim_device();
  Task log_out();
  bool remember(const Value& who);
  Task tell_of_lost_key();
  void start(const Value& profile);
  void signed_out(bool elsewhere);
  void restart();

  Game& game_;
  Text message_;
  std::string token_;                              // of who is in
  int ways_ = 0;
  bool resumed_ = false;                           // whoever was signed in here has been looked for
};
