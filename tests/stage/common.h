// What every test includes, compiled once for all of them.
#pragma once
#include <functional>
#include <gtest/gtest.h>
#include <string>
#include <vector>
