// Codes for a mail with gifts. TRELVO is for everybody, FIRST for one; MAILBAG brings a mail of every kind.
#pragma once
#include "server/service.h"

namespace codes {

void join(Service& service);

}  // namespace codes
