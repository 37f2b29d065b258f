// Sends what the server does once, however often it is asked: an order with its number, a friend's name. A line that breaks tells
// nobody whether the wish has arrived, so it goes once more. Over a silent line it does not: the player has waited long enough.
#pragma once
#include <string>
#include "base/task.h"
#include "base/value.h"

class OnlineClient;

TaskOf<Value> sure_post(OnlineClient& client, std::string path, Value payload);
