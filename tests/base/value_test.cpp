#include <gtest/gtest.h>
#include "base/value.h"
TEST(Value, FirstLight) { Value v; v.set("a","b",3); EXPECT_EQ(v["a"]["b"].whole(), 3); }
