#include "engine/canvas/programs.h"
#include "base/must.h"

namespace {

constexpr const char* HEAD = R"(#version 300 es
precision highp float;
precision highp int;
precision highp sampler2D;
precision highp sampler2DArray;
)";

// Turns a corner into a place on the screen, and looks up its shape: five texels with half size, kind and reach,
// the corners' radii, the rim's widths, the fill and the rim's colour.
constexpr const char* VERTEX = R"(
layout(location = 0) in vec2 corner;
layout(location = 1) in vec2 place;
layout(location = 2) in vec4 tint;
layout(location = 3) in uint word;
uniform vec4 view;
uniform float time;
out vec3 v_texture;
out vec4 v_fill;
flat out float v_adds;
#ifdef SHAPES
uniform sampler2D shapes;
out vec2 v_own;
out vec4 v_rim;
flat out vec4 v_half, v_radius, v_inner_radius, v_inner;
#endif

vec4 solid(vec4 c) { return vec4(c.rgb * c.a, c.a); }

void main() {
  gl_Position = vec4(corner * view.xy + view.zw, 0.0, 1.0);
  int kind = int(word & 3u);
  v_adds = float(word >> 2u & 1u);
  v_texture = kind == 0 ? vec3(place, float(word >> 3u & 31u)) : vec3(1.5 / 2048.0, 1.5 / 2048.0, 0.0);
  vec4 color = tint * 4.0;
  v_fill = solid(color);
#ifdef SHAPES
  v_own = kind == 0 ? vec2(0.0) : place;
  v_rim = vec4(0.0);
  v_half = v_radius = v_inner_radius = vec4(1.0);
  v_inner = vec4(0.0, 0.0, kind == 0 ? -1.0 : 0.0, 0.0);
  if (kind == 2) {
    int slot = int(word >> 8u), x = slot % 128 * 5, y = slot / 128;
    vec4 size = texelFetch(shapes, ivec2(x, y), 0), rim = texelFetch(shapes, ivec2(x + 2, y), 0);
    v_radius = texelFetch(shapes, ivec2(x + 1, y), 0);
    v_fill = solid(texelFetch(shapes, ivec2(x + 3, y), 0) * color);
    vec4 border = texelFetch(shapes, ivec2(x + 4, y), 0) * color;
    int flags = int(size.z);
    if ((flags & 3) == 1) {        // a shadow: the same box, moved
      v_half = size.xyxy;
      v_inner_radius = v_radius;
      v_inner = vec4(rim.xy, 1.0, 1.0 / (1.5 * size.w));
    } else {                       // rim: top, right, bottom, left
      v_half = vec4(size.xy, size.xy - 0.5 * vec2(rim.y + rim.w, rim.x + rim.z));
      v_inner_radius = max(v_radius - 0.5 * vec4(rim.x + rim.w, rim.x + rim.y, rim.z + rim.y, rim.z + rim.w), 0.0);
      v_inner = vec4(0.5 * vec2(rim.w - rim.y, rim.x - rim.z), (flags & 3) == 2 ? 2.0 : 0.0, (flags & 3) == 2 ? 1.0 / size.x : 1.05 * size.w / size.y);
    }
    if ((flags & 8) != 0) {        // all hues, one after another around the box
      float hue = (place.x < 0.0 ? (place.y < 0.0 ? 0.0 : 0.75) : (place.y < 0.0 ? 0.25 : 0.5)) + time * 0.25;
      border.rgb = 0.72 + 0.3 * cos(6.28318 * (hue + vec3(0.0, 0.67, 0.33)));
    }
    if ((flags & 4) != 0) v_adds = -1.0 - color.a;  // glass: how much of it is there
    v_rim = solid(border);
  }
#endif
}
)";

// How far a point lies outside a rounded box, and which way is out.
constexpr const char* DISTANCE = R"(
in vec2 v_own;
in vec4 v_rim;
flat in vec4 v_half, v_radius, v_inner_radius, v_inner;

float outside(vec2 p, vec2 half_size, vec4 radii, out vec2 away) {
  vec2 side = p.y < 0.0 ? radii.xy : radii.wz;
  float radius = p.x < 0.0 ? side.x : side.y;
  vec2 q = abs(p) - half_size + radius, m = max(q, 0.0);
  float corner = length(m);
  away = corner > 0.0 ? m / corner : (q.x > q.y ? vec2(1.0, 0.0) : vec2(0.0, 1.0));
  away *= vec2(p.x < 0.0 ? -1.0 : 1.0, p.y < 0.0 ? -1.0 : 1.0);
  return corner + min(max(q.x, q.y), 0.0) - radius;
}

// The colour of a shape at this pixel. Its edges are as wide as one pixel, however it is turned or squashed.
// Without a graphics card every step of this is paid for each pixel, whatever the shape, so there are few.
vec4 shaped(vec4 fill, vec4 rim) {
  vec2 away, unused, across = dFdx(v_own), down = dFdy(v_own);
  float out_of_box = outside(v_own, v_half.xy, v_radius, away);
  float out_of_inner = outside(v_own - v_inner.xy, v_half.zw, v_inner_radius, unused);
  vec2 step_ = vec2(dot(away, across), dot(away, down));
  float pixels = inversesqrt(max(dot(step_, step_), 1e-12));
  float box = clamp(0.5 - out_of_box * pixels, 0.0, 1.0);
  float inner = clamp(0.5 - out_of_inner * pixels, 0.0, 1.0);
  // Shadows fade outward from their box, glows from their middle.
  bool shadow = v_inner.z == 1.0, glow = v_inner.z == 2.0;
  float way = clamp((glow ? out_of_box : out_of_inner) * v_inner.w + (glow ? 1.0 : 0.333333), 0.0, 1.0);
  float fades = way * way * (3.0 - 2.0 * way);
  float filled = shadow ? (1.0 - fades) * (1.0 - box) : glow ? (1.0 - fades) * box : inner;
  float rimmed = shadow ? 0.0 : glow ? fades * box : max(box - inner, 0.0);
  float up = 0.5 - 0.5 * v_own.y / v_half.y;
  float shine = v_inner.z == 0.0 ? up * up * v_half.y * v_inner.w : 0.0;  // from above, fading all the way down
  return mix(fill, vec4(fill.a), shine) * filled + rim * rimmed;
}
)";

constexpr const char* CLIPPED = R"(
uniform mat3 clip_axes;
uniform vec3 clip_box;
uniform vec4 fade_sides, fade_slopes;  // left, low, right, high
float clipped() {
  vec4 way = clamp(vec4(gl_FragCoord.xy - fade_sides.xy, fade_sides.zw - gl_FragCoord.xy) * fade_slopes, 0.0, 1.0);
  vec2 p = (clip_axes * vec3(gl_FragCoord.xy, 1.0)).xy;
  vec2 q = abs(p) - clip_box.xy + clip_box.z;
  float outside = length(max(q, 0.0)) + min(max(q.x, q.y), 0.0) - clip_box.z;
  return way.x * way.y * way.z * way.w * clamp(0.5 - outside / max(length(vec2(clip_axes[0][0], clip_axes[0][1])), 1e-6), 0.0, 1.0);
}
)";

constexpr const char* FRAGMENT = R"(
in vec3 v_texture;
in vec4 v_fill;
flat in float v_adds;
out vec4 result;
#ifdef OWN_TEXTURE
uniform sampler2D picture;
#else
uniform sampler2DArray atlas;
#endif
#ifdef GLASS
uniform sampler2D behind;
uniform vec2 screen_size;
#endif
void main() {
#ifdef INSIDE
  vec4 color = vec4(1.0);
#elif defined(OWN_TEXTURE)
  vec4 color = texture(picture, v_texture.xy);
#else
  vec4 color = texture(atlas, v_texture);
#endif
#ifdef SHAPES
  vec4 fill = v_fill;
#ifdef GLASS
  // Glass is whole: what shines through it is the softened copy, not the sharp picture beneath.
  if (v_adds < 0.0) fill = vec4(fill.rgb + texture(behind, gl_FragCoord.xy / screen_size).rgb * max(-1.0 - v_adds - fill.a, 0.0), -1.0 - v_adds);
#endif
#ifdef INSIDE
  color = fill;
#else
  color *= shaped(fill, v_rim);
#endif
#else
  color *= v_fill;
#endif
#ifdef CLIP
  color *= clipped();
#endif
  color.rgb = min(color.rgb, vec3(color.a));
  result = vec4(color.rgb, color.a * (1.0 - max(v_adds, 0.0)));
}
)";

// Materials see plain colours; what they answer is weighted by its opacity again.
constexpr const char* MATERIAL_HEAD = R"(
in vec3 v_texture;
in vec4 v_fill;
flat in float v_adds;
out vec4 result;
uniform sampler2D picture_;
uniform sampler2DArray atlas;
uniform sampler2D behind;
uniform vec2 screen_size, screen_step;
uniform float time;
vec2 texel, pixel;
vec4 clear_of_opacity(vec4 c) { return c.a > 0.0 ? vec4(c.rgb / c.a, c.a) : vec4(0.0); }
vec4 picture(vec2 uv) { return clear_of_opacity(texture(picture_, uv)); }
vec4 picture(vec2 uv, float halved) { return clear_of_opacity(textureLod(picture_, uv, halved)); }
vec4 screen(vec2 offset) { return vec4(texture(behind, (gl_FragCoord.xy + offset * screen_step) / screen_size).rgb, 1.0); }
float beyond_box(vec2 p, vec2 size, float radius) {
  vec2 q = abs(p) - size * 0.5 + radius;
  return length(max(q, 0.0)) + min(max(q.x, q.y), 0.0) - radius;
}
)";

constexpr const char* MATERIAL_TAIL = R"(
void main() {
  texel = 1.0 / vec2(textureSize(picture_, 0));
#ifdef OWN_TEXTURE
  vec2 uv = v_texture.xy;
  vec4 color = v_fill * texture(picture_, uv);
#elif defined(INSIDE)
  vec2 uv = v_own / v_half.xy * 0.5 + 0.5;
  vec4 color = v_fill;
#elif defined(SHAPES)
  bool is_shape = v_inner.z > -0.5;
  vec2 uv = is_shape ? v_own / v_half.xy * 0.5 + 0.5 : v_texture.xy;
  vec4 color = is_shape ? shaped(v_fill, v_rim) : v_fill * texture(atlas, v_texture);
#else
  vec2 uv = v_texture.xy;
  vec4 color = v_fill * texture(atlas, v_texture);
#endif
  pixel = fwidth(uv);
  color = shade(uv, clear_of_opacity(color));
  color = clamp(color, 0.0, 1.0);
  color.rgb *= color.a;
#ifdef CLIP
  color *= clipped();
#endif
  result = vec4(color.rgb, color.a * (1.0 - max(v_adds, 0.0)));
}
)";

constexpr const char* WHOLE_VERTEX = R"(
out vec2 uv;
void main() {
  uv = vec2(gl_VertexID == 1 ? 2.0 : 0.0, gl_VertexID == 2 ? 2.0 : 0.0);
  gl_Position = vec4(uv * 2.0 - 1.0, 0.0, 1.0);
}
)";

constexpr const char* BLUR_FRAGMENT = R"(
in vec2 uv;
out vec4 result;
uniform sampler2D picture;
uniform vec2 step_;
uniform float saturation;
uniform vec4 wash;
uniform vec2 taps[5];  // how far, how much; each lies between two pixels and reads both at once
uniform int count;
void main() {
  vec3 sum = texture(picture, uv).rgb * taps[0].y;
  for (int i = 1; i < count; i++) sum += (texture(picture, uv + step_ * taps[i].x).rgb + texture(picture, uv - step_ * taps[i].x).rgb) * taps[i].y;
  sum = mix(vec3(dot(sum, vec3(0.299, 0.587, 0.114))), sum, saturation);
  result = vec4(mix(sum, wash.rgb, wash.a), 1.0);
}
)";

// Nothing is asked here: an answer would have to wait until the driver is done, and many do this beside the game.
GLuint begin(const std::string& vertex, const std::string& fragment) {
  GLuint program = glCreateProgram();
  for (auto& [kind, text] : {std::pair(GL_VERTEX_SHADER, &vertex), std::pair(GL_FRAGMENT_SHADER, &fragment)}) {
    GLuint shader = glCreateShader(GLenum(kind));
    const char* source = text->c_str();
    glShaderSource(shader, 1, &source, nullptr);
    glCompileShader(shader);
    glAttachShader(program, shader);
    glDeleteShader(shader);  // with its program
  }
  glLinkProgram(program);
  return program;
}

// Waits for it. 0: it is faulty, and the log says why.
GLuint finished(GLuint program, const std::string& name) {
  GLint good = 0;
  glGetProgramiv(program, GL_LINK_STATUS, &good);
  if (good) return program;
  char log[2000] = "";
  std::string all;
  GLuint shaders[2] = {};
  GLsizei count = 0;
  glGetAttachedShaders(program, 2, &count, shaders);
  for (GLsizei i = 0; i < count; i++) {
    glGetShaderInfoLog(shaders[i], sizeof log, nullptr, log);
    all += log;
  }
  glGetProgramInfoLog(program, sizeof log, nullptr, log);
  glDeleteProgram(program);
  must(false, "the program of " + name + " can be made: " + all + log);
  return 0;
}

void set_unit(GLuint program, const char* name, int unit) {
  GLint at = glGetUniformLocation(program, name);
  if (at >= 0) glUniform1i(at, unit);
}

Programs::Program finish(GLuint id) {
  Programs::Program p;
  p.made = true;
  p.id = id;
  if (!id) return p;
  glUseProgram(id);
  p.view = glGetUniformLocation(id, "view");
  p.time = glGetUniformLocation(id, "time");
  p.clip_axes = glGetUniformLocation(id, "clip_axes");
  p.clip_box = glGetUniformLocation(id, "clip_box");
  p.fade_sides = glGetUniformLocation(id, "fade_sides");
  p.fade_slopes = glGetUniformLocation(id, "fade_slopes");
  p.screen_size = glGetUniformLocation(id, "screen_size");
  p.screen_step = glGetUniformLocation(id, "screen_step");
  set_unit(id, "atlas", Programs::ATLAS);
  set_unit(id, "picture", Programs::PICTURE);
  set_unit(id, "picture_", Programs::PICTURE);
  set_unit(id, "shapes", Programs::SHAPE_TABLE);
  set_unit(id, "behind", Programs::SCREEN);
  return p;
}

}  // namespace

Programs::~Programs() {
  for (GLuint program : begun_) glDeleteProgram(program);
  for (auto& program : plain_) glDeleteProgram(program.id);
  for (auto& [recipe, both] : materials_) for (auto& program : both) glDeleteProgram(program.id);
  glDeleteProgram(blur_.id);
}

namespace {

// What a variant leaves out, for both shaders, and what its pixels need before their own program.
struct Variant { std::string head, parts; };
Variant variant(uint8_t features) {
  using P = Programs;
  std::string head = HEAD;
  if (features & P::SHAPES) head += "#define SHAPES\n";
  if (features & P::GLASS) head += "#define GLASS\n";
  if (features & P::CLIP) head += "#define CLIP\n";
  if (features & P::INSIDE) head += "#define INSIDE\n";
  if (features & P::OWN_TEXTURE) head += "#define OWN_TEXTURE\n";
  bool edges = features & P::SHAPES && !(features & P::INSIDE);
  std::string parts = edges ? DISTANCE : features & P::INSIDE ? "in vec2 v_own;\nflat in vec4 v_half;\n" : "";
  return {head, parts + (features & P::CLIP ? CLIPPED : "")};
}

}  // namespace

void Programs::expect(uint8_t features) {
  if (plain_[features].made || begun_[features]) return;
  const Variant v = variant(features);
  begun_[features] = begin(v.head + VERTEX, v.head + v.parts + FRAGMENT);
}

const Programs::Program& Programs::plain(uint8_t features) {
  Program& program = plain_[features];
  if (program.made) return program;
  expect(features);
  return program = finish(finished(std::exchange(begun_[features], 0), "the canvas"));
}

// Each is begun one frame before it is asked for.
void Programs::prepare_next() {
  static constexpr uint8_t SOON[] = {
    SHAPES | CLIP, CLIP, OWN_TEXTURE | CLIP, SHAPES | INSIDE | CLIP, SHAPES | INSIDE | GLASS, SHAPES | GLASS | CLIP, SHAPES | INSIDE | GLASS | CLIP,
  };
  if (prepared_ > std::size(SOON)) return;
  if (prepared_ > 0) plain(SOON[prepared_ - 1]);
  if (prepared_ < std::size(SOON)) expect(SOON[prepared_]);
  prepared_++;
}

const Programs::Program& Programs::material(const std::shared_ptr<const MaterialRecipe>& recipe, uint8_t features) {
  auto [it, first] = materials_.try_emplace(recipe.get());
  if (first) kept_.push_back(recipe);
  Program& program = it->second[features];
  if (program.made) return program;
  Variant v = variant(features);
  std::string body = std::string(MATERIAL_HEAD) + recipe->declarations + "vec4 shade(vec2 uv, vec4 color) {\n" + recipe->program + "\n}\n";
  program = finish(finished(begin(v.head + VERTEX, v.head + v.parts + body + MATERIAL_TAIL), "the material " + recipe->name));
  int unit = FIRST_INPUT;
  for (const auto& input : recipe->inputs) {
    program.inputs.push_back(glGetUniformLocation(program.id, input.name.c_str()));
    if (input.kind == MaterialRecipe::Input::PICTURE) set_unit(program.id, input.name.c_str(), unit++);
  }
  return program;
}

const Programs::Blur& Programs::blur() {
  if (blur_.made) return blur_;
  GLuint id = finished(begin(std::string(HEAD) + WHOLE_VERTEX, std::string(HEAD) + BLUR_FRAGMENT), "the blur");
  glUseProgram(id);
  set_unit(id, "picture", PICTURE);
  return blur_ = {true, id, glGetUniformLocation(id, "step_"), glGetUniformLocation(id, "saturation"), glGetUniformLocation(id, "wash"),
      glGetUniformLocation(id, "taps"), glGetUniformLocation(id, "count")};
}
