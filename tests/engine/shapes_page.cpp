// Everything that a canvas can draw, side by side.
#include "base/maths.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/surface.h"
#include "stage/snap.h"

namespace {

// Builds one page of sample drawings from fixed numbers, without chance or clock, so that it comes
// out the same each time. The functions each paint one group at its own place on a page of 1280 by
// 720, and SNAP_PAGE adds them from back to front: the ground, a screen copy, then shapes, boxes,
// pictures and items with materials, clipping, blending and a surface. The order of adding
// matters, because the copy has to come after the ground and before what lies on top.
Picture checkered(int size, int cell) {
  Image image(size, size);
  for (int y = 0; y < size; y++) for (int x = 0; x < size; x++) image.set(x, y, (x / cell + y / cell) % 2 ? rgb(0xf4714e) : rgb(0xffe07a));
  return Picture(image);
}

void ground(Canvas& canvas) {
  canvas.gradient({0, 0, 1280, 720}, rgb(0xfdeebd), rgb(0xcfe8c0), rgb(0x5fae5c), rgb(0x90cc62));
  // The fractions scatter the discs without a random generator: for i = 1 the centre is at about
  // 791, 271. The radius runs from 12 to 48, and every third disc is green.
  for (int i = 0; i < 40; i++) canvas.disc({maths::fract(i * 0.618) * 1280, maths::fract(i * 0.377) * 720}, 12 + i % 7 * 6, rgb(i % 3 ? 0xf08f26 : 0x2f9a58, 0.5));
}

void shapes(Canvas& canvas) {
  canvas.disc({60, 60}, 40, rgb(0xe0424f));
  canvas.ring({160, 60}, 36, 8, rgb(0x2f76d2));
  canvas.arc({260, 60}, 36, -maths::PI / 2, maths::PI * 0.9, 10, rgb(0x2f9a58, 0.6));
  canvas.pie({360, 60}, 40, -maths::PI / 2, maths::PI * 0.9, rgb(0x7443cf));
  canvas.glow({460, 60}, 50, rgb(0xffe7b0), rgb(0xffcf86, 0));
  Vec2 star[10];
  // Ten points, a tenth of a turn apart, alternate between 42 and 18 from the centre. Starting at
  // minus a quarter turn puts the first tip straight up, at 560, 18.
  for (int i = 0; i < 10; i++) star[i] = Vec2(560, 60) + Vec2::at_angle(i * maths::PI / 5 - maths::PI / 2, i % 2 ? 18 : 42);
  canvas.polygon(star, rgb(0xf08f26));
  Vec2 way[] = {{620, 90}, {650, 30}, {680, 90}, {710, 30}, {730, 40}};
  canvas.lines(way, 12, rgb(0x2b2a6b, 0.5));
  Vec2 triangle[] = {{760, 90}, {800, 25}, {840, 90}};
  canvas.lines(triangle, 6, rgb(0xdf4a8a, 0.6), true);
  canvas.dashes({860, 30}, {960, 90}, 4, 9, rgb(0x2c3f46));
  Color fading[] = {rgb(0xffffff, 0), rgb(0xffffff), rgb(0xe0424f)};
  Vec2 streak[] = {{980, 90}, {1020, 60}, {1080, 30}};
  canvas.lines(streak, 10, fading);
  for (int i = 0; i < 6; i++) canvas.line({1100 + i * 20, 20}, {1110 + i * 20, 100}, 0.5f + float(i), rgb(0x141d20));
  // Squashes the disc of radius 50 to 15 in height around 60, 150. Without the pop() below,
  // whatever is drawn next would be moved and squashed too.
  canvas.push(Transform::of({60, 150}, 0, {1, 0.3}));
  canvas.disc({0, 0}, 50, rgb(0x1c2b3a, 0.4));
  canvas.pop();
}

BoxStyle glass(Color fill, float radius) {
  BoxStyle style = BoxStyle::flat(fill, radius);
  style.glass = true;
  style.border = rgb(0xffffff, 0.85);
  style.border_width = 1.5;
  style.shadow = rgb(0x10263a, 0.35);
  style.shadow_size = 12;
  style.shadow_offset = {0, 4};
  return style;
}

void boxes(Canvas& canvas) {
  canvas.box(glass(rgb(0xffffff, 0.55), 18), {30, 200, 300, 180});
  canvas.box(glass(rgb(0xffffff, 0.72), 12), {50, 220, 120, 44});
  canvas.box(glass(rgb(0xf3d9a0, 0.8), 12), {190, 220, 120, 44});
  BoxStyle odd = BoxStyle::flat(rgb(0x8fe6ff), 0);
  // Four different corners and four different edges, so that a mixed-up order would show.
  odd.radius = {30, 0, 14, 4};
  odd.border = rgb(0x2f76d2);
  odd.border_width = {2, 8, 2, 14};
  canvas.box(odd, {50, 290, 120, 70});
  BoxStyle rim = BoxStyle::flat(CLEAR, 14);
  rim.filled = false, rim.rainbow = true;
  rim.border_width = 4;
  canvas.box(rim, {190, 290, 120, 70});
}

}  // namespace

SNAP_PAGE("shapes") {
  page.add<Drawing>(ground);
  auto& copy = page.add<ScreenCopy>();
  copy.blur = 17;
  copy.saturation = 0.8f;
  copy.wash = rgb(0xffecc6, 0.46);
  page.add<Drawing>(shapes);
  page.add<Drawing>(boxes);

  Picture picture = checkered(128, 16);
  // The drawing keeps its own copy of the picture, as it is called after this block has ended.
  page.add<Drawing>([=](Canvas& canvas) {
    canvas.picture(picture, {360, 200, 128, 128});
    canvas.picture(picture, {500, 200, 40, 40});
    canvas.picture(picture.part({16, 16, 32, 32}), {500, 250, 78, 78});
    // The square picture meets a tall box twice: here it fills the box and loses its sides, below
    // it fits in whole, 60 by 60, and is brightened by a tint above 1.
    canvas.picture(picture, {560, 200, 60, 128}, WHITE, Canvas::COVER);
    canvas.picture(picture, {630, 200, 60, 128}, {1.4, 1.4, 1.4, 1}, Canvas::CONTAIN);
  });
  auto show = [&](Vec2 at, Material material) {
    auto& item = page.add<Drawing>([=](Canvas& canvas) { canvas.picture(picture, {0, 0, 100, 100}); });
    item.position = at;
    item.material = material;
  };
  show({360, 350}, materials::grey(0.75));
  // The size given to the material matches the 100 by 100 that the item draws.
  show({480, 350}, materials::rounded({100, 100}, 30));

  // A round window onto something turned.
  struct Frame : Item { Rect bounds() const override { return {0, 0, 160, 120}; } };
  auto& frame = page.add<Frame>();
  frame.position = {740, 200};
  frame.clips = true;
  frame.clip_radius = 40;
  // Drawn around its own origin, which sits in the middle of the frame, so it turns about that
  // point. It reaches at least 100 from there in every direction, and the frame's corners are
  // exactly 100 away, so no gap shows at any angle.
  auto& turned = frame.add<Drawing>([=](Canvas& canvas) { canvas.picture(picture, {-100, -100, 200, 200}); });
  turned.position = {80, 60};
  turned.rotation = 0.4;

  // The glows are 40 apart with a radius of 50, so they overlap, and adding makes the overlaps
  // brighter.
  auto& light = page.add<Drawing>([](Canvas& canvas) { for (int i = 0; i < 5; i++) canvas.glow({960 + i * 40, 260}, 50, rgb(0xffcf86, 0.5), rgb(0xffcf86, 0)); });
  light.blend = Blend::ADD;

  auto& surface = page.add<Surface>(Vec2(100, 100), Surface::ONCE);
  surface.add<Drawing>([](Canvas& canvas) { canvas.disc({50, 50}, 48, rgb(0x62c2b4)), canvas.disc({50, 50}, 20, rgb(0xfff6dc)); });
  // One surface feeds two pictures, the second at half the size and half the opacity.
  page.add<Drawing>([live = surface.picture()](Canvas& canvas) { canvas.picture(live, {940, 340, 100, 100}), canvas.picture(live, {1060, 340, 50, 50}, WHITE.faded(0.5)); });
}
