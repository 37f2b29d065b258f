// The graphics side of a frame: takes finished quads and the few calls that draw them, and talks to OpenGL.
#pragma once
#include "engine/canvas/atlas.h"
#include "engine/canvas/programs.h"
#include "engine/canvas/tracer.h"

// What cuts off the items below: an upright rectangle in pixels, and perhaps a box with round corners, turned or not. Before
// the sides of another one they fade.
struct CutOff {
  Rect box;
  bool round = false;
  Transform to_own;  // from pixels to the box's own units, counted from its middle
  Vec2 half;
  float radius = 0;
  Rect faded;
  Sides fades;       // over so many pixels
  bool soft() const { return round || fades != Sides(); }
  bool operator==(const CutOff&) const = default;
};

struct ScreenSoftness {
  float blur = 0, saturation = 1;  // blur in pixels
  Color wash = CLEAR;
  float further = 0;               // so far each pixel looks around after that
  bool operator==(const ScreenSoftness&) const = default;
};

struct Call {
  DrawList::Role role = DrawList::PLAIN;  // which draws quads. The others draw nothing: surface.h says what they are
  uint32_t first = 0, quads = 0;
  GLuint texture = 0;      // 0: the atlas
  uint8_t features = 0;
  uint16_t clip = 0;       // 0: none
  const Material::Inside* material = nullptr;

  // ---- of a copy of the screen ----
  uint32_t place = 0;      // among the copies
  bool read = false;       // something looks at it
  bool covered = false;    // nothing that was drawn before can be seen
  uint64_t content = 0;    // the number of what it shows; 0: another one each time
  ScreenSoftness softness;
  const Material::Inside* through = nullptr;
  bool copies_screen() const { return role == DrawList::SCREEN_COPY; }
};

// One drawing surface with the buffer that fills it.
struct Sheet {
  GLuint corners = 0, layout = 0;
  Sheet() = default;
  Sheet(const Sheet&) = delete;
  ~Sheet();
};

struct Target {
  GLuint frame = 0;        // 0: the window
  Vec2 size;
  bool top_first = false;  // its first row is the top one: all but the window
  float scale = 1;         // pixels for one unit of the root
  float fine = 1;          // pixels for each of the picture's
};

class Painter {
 public:
  Painter();
  ~Painter();
  Painter(const Painter&) = delete;

  Atlas atlas;

  void warm_up();
  void prepare_next() { programs_.prepare_next(); }
  void send(Sheet& sheet, const Quads& quads);
  void send_shapes();
  // What a picture is made of: calls that draw quads, and what cuts them off.
  struct Drawn { const Sheet& sheet; const Quads& quads; const std::vector<Call>& calls; const std::vector<CutOff>& clips; };
  // `parts`: what else there is on the target is as it was, and only these are drawn, no pixel twice; none: all of it.
  // `fine`: pixels of a scene for each of the target's.
  void paint(const Target& target, const Drawn& drawn, double time, Color ground, const std::vector<Rect>& parts = {}, float fine = 1);
  static float reach(const ScreenSoftness& softness);  // so far from a pixel its copy is another one, too

  // Textures that can be drawn into.
  struct Pool { GLuint texture = 0, frame = 0; Vec2 size; uint64_t content = 0; };
  void make(Pool& pool, Vec2 size, bool for_window = false);  // for_window: it is copied there, which costs least between two of a kind
  static void drop(Pool& pool);
  static Image read(GLuint frame, Vec2 size);
  void forget_copies();    // what they show has changed, although it is drawn by the same calls
  void stretch(const Pool& from, Vec2 window);  // onto the window
  bool window_blends() const { return window_blends_; }  // its driver softens all edges itself: then it can be drawn to, but not copied

 private:
  // The screen as drawn until now: smaller, then softened in one way, and in both. Materials and glass read the latter.
  struct Copy {
    Pool smaller[4], across, soft, through;
    ScreenSoftness softness;
    uint64_t painted = 0;    // the last picture that it belongs to
  };

  struct Seen { size_t first, all_from; };      // of the calls before the latter only copies of the screen
  Seen seen(const std::vector<Call>& calls) const;
  bool still_copied(const Call& call) const;
  bool can_paint_parts(const std::vector<Call>& calls, const Target& scene) const;
  void show_scene(const Target& target);
  static void draw_onto(const Target& target);
  void let_driver_finish() const;
  void copy_screen(const Target& target, const Call& call);
  void soften(const Target& target, Copy& copy, int halves, const ScreenSoftness& softness);
  void pass_through(const Target& target, const Call& call, Copy& copy, int halves);
  static void scissor(const Target& target, Rect pixels, float shrink = 1);  // pixels of the picture; on a copy that is so many times smaller than the target
  template <class Draw> void in_parts(const Target& target, float shrink, float further, const Draw& draw);
  void draw_parts(const Target& target, const Quads& quads, const Call& call, const CutOff* clip);
  bool use(const Target& target, const Call& call, const CutOff& clip, double time);
  void begin(const Programs::Program& program, const Target& target, double time);
  static void set_clip(const Programs::Program& program, const Target& target, const CutOff& clip);
  static void set_fades(const Programs::Program& program, const Target& target, const CutOff& clip);
  void set_inputs(const Programs::Program& program, const Material::Inside& material);
  void need_indices(size_t quads);
  void send_whole(const Programs::Blur& blur, GLuint from, GLuint to, Vec2 step, float saturation, Color wash);

  Programs programs_;
  GLuint indices_ = 0, shape_table_ = 0, white_ = 0, empty_layout_ = 0;
  size_t indexed_ = 0;
  bool window_blends_ = false, blue_first_ = false, no_card_ = false;  // blue_first_: textures can have their colours in the order that windows have
  GLuint in_use_ = 0;                           // the program of the last call
  int shape_rows_ = 0;
  Sheet whole_;                                 // a quad over all of a picture
  Vec2 whole_size_;
  Pool scene_;                                  // with fewer pixels
  uint64_t scene_painted_ = 0;                  // the last picture that it belongs to
  std::array<Copy, 4> copies_;                  // more in one picture share their places
  const Pool* screen_ = nullptr;
  uint64_t painted_ = 0;                        // pictures so far
  bool top_first_ = false;                      // the last one
  std::vector<Rect> parts_;                     // of the one that is being painted; none: all of it
  struct Group { size_t first; Rect around; };  // of quads in a row
  std::vector<Group> groups_;
};
