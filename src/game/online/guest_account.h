// Playing without an account of one's own: the server makes a guest, whose key stays on this device. Nobody may lose their old
// guest by pressing "Guest" once more, so whatever could begin a new one asks first.
#pragma once
#include <string>
#include "base/task.h"
#include "base/value.h"

class SignIn;

namespace guest_account {

Task play(SignIn& sign_in);

// Signs in with this key, or without one as a new guest. What the answer names as the key can be relied on.
TaskOf<Value> ask(SignIn& sign_in, std::string key);
bool is_key(const std::string& said);      // could a server mean this as one?

// For the account file: this device's guest has another way in now.
void note_linked(Value& changes, const std::string& player, const std::string& method, const std::string& uid);

// Would a new account leave this device's guest behind, without the player knowing?
bool may_be_left_behind();

}  // namespace guest_account
