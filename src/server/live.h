// What the staff tell everybody: banners, event pages and calendars, with their pictures. They write it into one file (news.json
// for the program), and the next question finds what has changed there.
//
// Whatever names `weeks` in the file comes again: it begins on a Monday, lasts so many weeks and then begins anew. So there is
// always something on.
#pragma once
#include "server/service.h"

namespace live {

void join(Service& service);

// The file, and over it what is shared as "live": {banners, banner_seconds, event_pages, calendars, …}.
Value news(Service& service);

// The staff's voice in the game: a notice with its countdown, and when the server is going to close (0 seconds: it stays open).
void say(Service& service, const std::string& words, double seconds = 0);
void close_in(Service& service, double seconds, const std::string& why = "");

}  // namespace live
