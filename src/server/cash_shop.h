// What is sold for Cash: ten offers, some only so often, some only while there are any.
#pragma once
#include "server/service.h"

namespace cash_shop {

void join(Service& service);

}  // namespace cash_shop
