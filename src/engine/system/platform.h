// What each platform does in its own way. One of two implementations is built: engine/desktop/platform.cpp or
// engine/web/platform.cpp.
#pragma once
#include <functional>

class Tree;

namespace platform {

// Once, before anything is saved. In a browser, the page around the game is Page::current() from here on, and what is saved
// goes to its storage; checks of the page can ask where a control of the tree stands.
void begin(Tree& tree);

// Calls `next` for each frame until the game wants to end, and answers its exit code. `next` says whether the screen got a
// new picture. A browser calls by itself when its screen wants one: there this never returns, and the program ends with that code.
int each_frame(std::function<bool()> next);

// What the game has let go of, the system gets back, too. Takes a few milliseconds.
void give_back_memory();

// Without a graphics card textures lie in the program's own memory, and the system takes longer than a frame to hand out much of it.
// So whoever will make a large one asks in each frame whether there is memory for it; that is fetched beside the game meanwhile.
bool has_memory_for_texture(size_t bytes);
void texture_is_made();                          // what was fetched and not taken goes back

// Whether anything here can play sounds. A desktop's sound server may lose its last output at any time, and the game stays.
bool begin_sound();
int frames_of_sound();                           // that the device takes at a time: a press is heard within 40 ms, and nothing breaks off

}  // namespace platform
