// The real window: SDL gives it, its events and its OpenGL context. On a machine without a screen the same context can be
// had in memory alone, for pictures of pages and for tests.
#pragma once
#include <string>
#include "base/geometry.h"

class Tree;

namespace sdl_window {

enum class Place { SCREEN, MEMORY };

// Opens a window with an OpenGL context and makes it Window::current(). It is seen from the first show() on.
// False when the machine cannot.
bool open(Place place, const std::string& title, Vec2 size);
void close();                 // Window::current() is the plain one again
bool is_open();

void take_events(Tree& tree); // what the player did since the last call goes into the tree
bool in_sight();              // not while the player has minimised it
bool lost_picture();          // since the last call the system has thrown away what the window showed
void show();                  // what was drawn
Vec2 picture_size();          // at which the tree is rendered
double refresh_rate();        // of the screen

}  // namespace sdl_window
