// Who dealt the most damage in the test after a mission, by stage and in all, and whose heroes are the strongest.
#pragma once
#include "server/service.h"

namespace scores {

void join(Service& service);

}  // namespace scores
