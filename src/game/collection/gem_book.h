// The collection book's page of gems. Each kind in each tier counts once; what is missing can be had for the fragments that
// second finds turn into.
#pragma once
#include <string>

class Game;

namespace gem_book { void open(Game& game, const std::string& gem = "ruby:common"); }
