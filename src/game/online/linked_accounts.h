// Google and Facebook: the player signs in on their pages, in the browser, while the game asks the server how it went. Both
// sides show a short code, so that nobody confirms somebody else's sign-in. In a browser the game's own page goes there, and
// comes back with the outcome in its address.
#pragma once
#include <string>
#include "base/task.h"
#include "base/value.h"

class SignIn;

namespace linked_accounts {

Task sign_in(SignIn& sign_in, std::string provider);       // "google" or "facebook"
Task link(SignIn& sign_in, std::string provider);          // one more way into the account that is signed in
TaskOf<Value> add_username(SignIn& sign_in, std::string username, std::string password, std::string email);  // for a guest

// The one-time code of a sign-in that stands in the page's address; it is taken out of it. Anybody can send a link with a code of
// their own, and whoever opens it would play in their account. So only a page that has left for the provider signs in at once.
struct HandOff { std::string code; bool expected = false; };
HandOff in_address(SignIn& sign_in);
TaskOf<bool> wants_in(SignIn& sign_in);                    // asked where nobody has left for a provider

}  // namespace linked_accounts
