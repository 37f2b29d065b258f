// Drawings that are pictures: a surface holds ordinary items and is drawn off the screen; a screen copy catches what
// has been drawn so far for a material to read.
#pragma once
#include "engine/canvas/picture.h"
#include "engine/tree/item.h"

class Surface : public Item {
 public:
  enum Refresh { ALWAYS, ONCE };  // with every frame, or when asked for
  explicit Surface(Vec2 size, Refresh refresh = ALWAYS);
  const Vec2 size;

  Picture picture() const;        // live: shows what was drawn last
  void refresh();
  Later<Image> read();            // its pixels, once the next frame is drawn; an empty image without a display

 private:
  friend class Renderer;
  struct Inside;
  std::shared_ptr<Inside> inside_;
};

// The end of a scene that is always in motion: all before it may be drawn with fewer pixels while frames are slow. What follows, such as
// words and buttons, stays sharp.
class SceneEnd : public Item {};

// What follows hides all that was drawn before, for as long as this is visible: none of that is drawn.
class Cover : public Item {};

// From here on, materials of later items read the screen as drawn until now.
class ScreenCopy : public Item {
 public:
  float blur = 0;         // in its own units; softened once, however many read it
  float saturation = 1;   // of the copy, before
  Color wash = CLEAR;     // this is laid over it: what makes glass warm
  Material through;       // each of its pixels passes through this, and may look around itself: a copy has few, where the screen has many
  float looks_around = 0; // so far, in its own units
  bool covered = false;   // the next item hides all that was drawn before: what changes there is seen with the next frame, and asks for none
};
