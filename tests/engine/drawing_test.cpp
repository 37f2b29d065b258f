// What drawings look like: shapes, pictures, letters, materials, in their order and cut off where they should be.
#include <GLES3/gl3.h>
#include "base/maths.h"
#include "engine/canvas/surface.h"
#include "engine/text/font.h"
#include "stage/drawn.h"

TEST_F(Drawn, order_follows_tree_then_z_then_layers) {
  Item& first = block(root(), {0, 0, 100, 100}, RED);
  Item& second = block(root(), {0, 0, 50, 100}, GREEN);
  EXPECT_TRUE(shows(look(), 20, 20, GREEN));

  first.z = 1;
  EXPECT_TRUE(shows(look(), 20, 20, RED));

  Item& child = block(second, {0, 0, 20, 20}, BLUE);
  child.z = 2;  // added to its parent's
  EXPECT_TRUE(shows(look(), 10, 10, BLUE));
  second.z = -5;
  EXPECT_TRUE(shows(look(), 10, 10, RED));
  child.z_absolute = true;
  EXPECT_TRUE(shows(look(), 10, 10, BLUE));

  first.z = 1000;
  Layer& layer = root().add<Layer>(100);
  block(layer, {0, 0, 5, 5}, YELLOW).z = -10;
  EXPECT_TRUE(shows(look(), 2, 2, YELLOW));
  EXPECT_TRUE(shows(look(), 10, 10, RED));
}

TEST_F(Drawn, children_can_lie_behind_their_parent_or_be_sorted_by_height) {
  Item& parent = block(root(), {0, 0, 50, 50}, RED);
  Item& child = block(parent, {0, 0, 100, 100}, GREEN);
  child.behind_parent = true;
  block(child, {0, 0, 30, 100}, BLUE);
  Image image = look();
  EXPECT_TRUE(shows(image, 10, 10, RED));
  EXPECT_TRUE(shows(image, 10, 80, BLUE));
  EXPECT_TRUE(shows(image, 80, 80, GREEN));

  Item& crowd = root().add<Item>();
  crowd.sort_children = true;
  Item& near = block(crowd, {0, -60, 20, 60}, YELLOW);
  Item& far = block(crowd, {0, -60, 20, 60}, BLUE);
  near.position = {60, 90}, far.position = {60, 80};
  EXPECT_TRUE(shows(look(), 70, 50, YELLOW));
  far.position.y = 95;
  EXPECT_TRUE(shows(look(), 70, 50, BLUE));
}

TEST_F(Drawn, tints_multiply_downward_and_own_tints_do_not) {
  Item& parent = block(root(), {0, 0, 50, 50}, WHITE);
  Item& child = block(parent, {50, 50, 50, 50}, WHITE);
  parent.tint = {1, 0.5, 0.5};
  child.own_tint = {0.5, 1, 1};
  Image image = look();
  EXPECT_TRUE(shows(image, 25, 25, {1, 0.5, 0.5}));
  EXPECT_TRUE(shows(image, 75, 75, {0.5, 0.5, 0.5}));
  parent.own_tint = {0, 0, 0};
  image = look();
  EXPECT_TRUE(shows(image, 25, 25, BLACK));
  EXPECT_TRUE(shows(image, 75, 75, {0.5, 0.5, 0.5}));

  child.own_tint = {4, 4, 4};  // brightens
  EXPECT_TRUE(shows(look(), 75, 75, WHITE));
}

TEST_F(Drawn, clips_cut_children_also_at_round_corners_and_when_turned) {
  auto& window = root().add<Opening>();
  window.clips = true;
  block(window, {0, 0, 100, 100}, RED);
  Image image = look();
  EXPECT_TRUE(shows(image, 11, 11, RED));
  EXPECT_TRUE(shows(image, 9, 30, BLACK));
  EXPECT_TRUE(shows(image, 51, 30, BLACK));

  window.clip_radius = 20;
  image = look();
  EXPECT_TRUE(shows(image, 12, 12, BLACK));
  EXPECT_TRUE(shows(image, 12, 48, BLACK));
  EXPECT_TRUE(shows(image, 30, 11, RED));

  window.clip_radius = 0;
  window.pivot = {30, 30}, window.rotation = 0.7854;
  image = look();
  EXPECT_TRUE(shows(image, 12, 12, BLACK));
  EXPECT_TRUE(shows(image, 30, 5, RED));

  // A clip within a clip leaves what both let through.
  window.rotation = 0;
  auto& inner = window.add<Opening>();
  inner.position = {20, 20};
  inner.clips = true;
  block(inner, {0, 0, 100, 100}, GREEN);
  image = look();
  EXPECT_TRUE(shows(image, 45, 45, GREEN));
  EXPECT_TRUE(shows(image, 55, 45, BLACK));
}

TEST_F(Drawn, a_clip_fades_before_its_sides_also_what_has_round_corners_of_its_own) {
  auto& window = root().add<Opening>();
  window.clips = true;
  window.clip_fade = {0, 0, 20, 0};
  block(window, {0, 0, 100, 100}, WHITE);
  auto& inner = window.add<Opening>();
  inner.position = {20, 0};
  inner.clips = true, inner.clip_radius = 4;
  block(inner, {0, 0, 100, 100}, BLACK);
  const Image image = look();
  EXPECT_TRUE(shows(image, 15, 11, WHITE));
  EXPECT_TRUE(shows(image, 15, 28, WHITE));
  EXPECT_TRUE(shows(image, 15, 40, {0.475, 0.475, 0.475}));
  EXPECT_TRUE(shows(image, 40, 20, BLACK));
  EXPECT_TRUE(shows(image, 40, 40, {0.25, 0.25, 0.25}));  // half of the white shines through
  EXPECT_TRUE(shows(image, 15, 51, BLACK));
}

// What push_clip() cuts off: a drawing that stands upright, one that is turned, and within a clip that is turned itself.
TEST_F(Drawn, a_drawing_is_cut_off_where_it_says_however_it_is_turned) {
  Drawing& item = root().add<Drawing>([](Canvas& canvas) {
    canvas.push_clip({20, 20, 60, 60});
    canvas.push(Transform::of({50, 50}, 0.5));
    canvas.picture(Picture(Image(8, 8, RED)), {-60, -60, 120, 60});
    Vec2 half[] = {{-60, 0}, {60, 0}, {60, 60}, {-60, 60}};
    canvas.polygon(half, GREEN);
    canvas.push_clip({-10, -10, 20, 20});
    canvas.rect({-60, -60, 120, 120}, BLUE);
    canvas.pop_clip();
    canvas.pop();
    canvas.pop_clip();
  });
  item.pivot = {50, 50};
  for (double turn : {0.0, 0.3}) {
    item.rotation = turn;
    Image image = look();
    for (int y = 0; y < 100; y++) {
      for (int x = 0; x < 100; x++) {
        const Vec2 own = item.to_own({x + 0.5, y + 0.5}), inner = Transform::of({50, 50}, 0.5).inverse() * own;
        const float edge = std::max(std::abs(own.x - 50), std::abs(own.y - 50)) - 30, inner_edge = std::max(std::abs(inner.x), std::abs(inner.y)) - 10;
        if (std::abs(edge) < 1.5f || (edge < 0 && (std::abs(inner_edge) < 1.5f || std::abs(inner.y) < 1.5f))) continue;
        const Color wanted = edge > 0 ? BLACK : inner_edge < 0 ? BLUE : inner.y < 0 ? RED : GREEN;
        ASSERT_TRUE(shows(image, x, y, wanted)) << turn;
      }
    }
  }
}

TEST_F(Drawn, a_text_without_letters_draws_nothing) {
  root().add<Drawing>([](Canvas& canvas) {
    TextLook look{.ink = RED, .outline_width = 2};
    for (const char* text : {"", "\n", " \n\n "}) canvas.text(text, default_font(), 20, {50, 50}, look);
    look.shades = Shades{RED, GREEN, BLUE};
    canvas.text("\n", default_font(), 20, {50, 50}, look);
  });
  EXPECT_TRUE(shows(look(), 50, 45, BLACK));
}

TEST_F(Drawn, regions_never_show_their_neighbours) {
  Image sheet(64, 32, GREEN);
  for (int y = 0; y < 32; y++) for (int x = 32; x < 64; x++) sheet.set(x, y, RED);
  Picture left = Picture(sheet).part({0, 0, 32, 32});
  root().add<Drawing>([=](Canvas& canvas) {
    canvas.picture(left, {0, 0, 90, 40});       // stretched
    canvas.picture(left, {0, 50.4, 7.3, 7.3});  // shrunk
  });
  Image image = look();
  for (int x = 0; x < 90; x++) ASSERT_TRUE(shows(image, x, 20, GREEN, 0.005f));
  for (int x = 0; x < 7; x++) ASSERT_TRUE(shows(image, x, 54, GREEN, 0.005f));
}

TEST_F(Drawn, a_picture_is_shaded_from_corner_to_corner_however_it_stands) {
  const Picture white(Image(20, 20, WHITE));
  constexpr std::array<Color, 4> LIT_FROM_THE_RIGHT = {BLACK, WHITE, WHITE, BLACK};
  root().add<Drawing>([=](Canvas& canvas) {
    canvas.shaded_picture(white, {0, 0, 40, 40}, LIT_FROM_THE_RIGHT);
    canvas.push(Transform::of({90, 50}, maths::TURN / 4));  // its right is below now
    canvas.shaded_picture(white, {0, 0, 40, 40}, LIT_FROM_THE_RIGHT);
    canvas.pop();
    canvas.picture(white, {0, 50, 40, 40});
  });
  const Image image = look();
  for (int at : {6, 20, 34}) {
    const float bright = (float(at) + 0.5f) / 40;
    EXPECT_TRUE(shows(image, at, 10, Color(bright, bright, bright), 0.04f));
    EXPECT_TRUE(shows(image, 70, 50 + at, Color(bright, bright, bright), 0.04f));
    EXPECT_TRUE(shows(image, at, 70, WHITE));
  }
}

TEST_F(Drawn, pictures_fit_mirror_and_follow_new_pixels) {
  Image half(20, 10, RED);
  for (int y = 0; y < 10; y++) for (int x = 10; x < 20; x++) half.set(x, y, BLUE);
  Picture picture(half);
  root().add<Drawing>([=](Canvas& canvas) {
    canvas.picture(picture, {0, 0, 40, 40}, WHITE, Canvas::CONTAIN);
    canvas.picture(picture, {50, 0, 40, 40}, WHITE, Canvas::COVER);
    canvas.picture(picture, {0, 50, 40, 40}, WHITE, Canvas::STRETCH, true);
    canvas.picture(picture.trimmed({40, 40}, {0, 30}), {50, 50, 40, 40});
  });
  Image image = look();
  EXPECT_TRUE(shows(image, 10, 5, BLACK));
  EXPECT_TRUE(shows(image, 10, 20, RED));
  EXPECT_TRUE(shows(image, 52, 2, RED));
  EXPECT_TRUE(shows(image, 88, 38, BLUE));
  EXPECT_TRUE(shows(image, 5, 70, BLUE));
  EXPECT_TRUE(shows(image, 35, 70, RED));
  EXPECT_TRUE(shows(image, 52, 60, BLACK));
  EXPECT_TRUE(shows(image, 52, 85, RED));
  auto& shaded = root().add<Drawing>([=](Canvas& canvas) { canvas.picture(picture, {0, 0, 10, 10}); });
  shaded.position = {40, 40}, shaded.material = materials::rounded({10, 10}, 0);
  EXPECT_TRUE(shows(look(), 42, 45, RED));
}

// Of a picture whose margins are empty the renderer keeps only the rest. Whoever compares it with the same colours drawn by themselves
// sees no difference.
TEST_F(Drawn, empty_margins_of_a_picture_change_nothing) {
  Image padded(64, 64);
  for (int y = 20; y < 44; y++) for (int x = 10; x < 34; x++) padded.set(x, y, x < 22 ? RED : BLUE);
  const Picture picture(padded);
  look();                                        // the atlas has neighbours for it
  enum { UPRIGHT, MIRRORED, TURNED, AS_POLYGON, PART, AS_MATERIAL, WAYS };
  for (int way = 0; way < WAYS; way++) {
    auto& seen = root().add<Drawing>([=](Canvas& canvas) {
      const Vec2 corners[] = {{0, 0}, {64, 0}, {64, 64}, {0, 64}}, places[] = {{0, 0}, {1, 0}, {1, 1}, {0, 1}};
      if (way == AS_POLYGON) canvas.polygon(corners, places, picture);
      else if (way == PART) canvas.picture(picture.part({8, 8, 48, 48}), {8, 8, 48, 48});
      else canvas.picture(picture, {0, 0, 64, 64}, WHITE, Canvas::STRETCH, way == MIRRORED);
    });
    seen.position = {10, 10};
    if (way == TURNED) seen.rotation = maths::PI / 2, seen.position = {74, 10};
    if (way == AS_MATERIAL) seen.material = materials::grey();
    const Image image = look();
    const auto at = [&](float x, float y) { return way == MIRRORED ? Vec2(74 - x, 10 + y) : way == TURNED ? Vec2(74 - y, 10 + x) : Vec2(10 + x, 10 + y); };
    const auto expect = [&](float x, float y, Color color) {
      const Vec2 there = at(x, y);
      if (way == AS_MATERIAL) color = BLACK.mix(WHITE, color == BLACK ? 0 : color == RED ? 0.299 : 0.114);
      EXPECT_TRUE(shows(image, int(there.x), int(there.y), color)) << "way " << way;
    };
    expect(12, 22, RED), expect(20, 42, RED), expect(24, 22, BLUE), expect(32, 42, BLUE);
    for (Vec2 beside : {Vec2(7, 30), {37, 30}, {20, 17}, {20, 47}, {60, 60}, {3, 3}}) expect(beside.x, beside.y, BLACK);
    seen.remove_now();
  }
}

TEST_F(Drawn, large_pictures_arrive_with_every_row) {
  Image rows(700, 901);
  for (int y = 0; y < rows.height(); y++) for (int x = 0; x < rows.width(); x++) rows.set(x, y, {float(y % 256) / 255, float(y / 256) / 4, 0});
  root().add<Drawing>([picture = Picture(rows)](Canvas& canvas) { canvas.picture(picture, {0, 0, 100, 100}); });
  const Image seen = look({700, 901});
  for (int y = 0; y < rows.height(); y++) ASSERT_TRUE(shows(seen, 350, y, rows.at(350, y))) << "row " << y;
}

TEST_F(Drawn, warming_up_leaves_no_trace) {
  block(root(), {0, 0, 50, 100}, RED);
  renderer->warm_up();
  EXPECT_EQ(glGetError(), GLenum(GL_NO_ERROR));
  Image seen = look();
  EXPECT_TRUE(shows(seen, 20, 20, RED));
  EXPECT_TRUE(shows(seen, 70, 70, BLACK));
}

TEST_F(Drawn, a_box_has_its_rim_its_corners_and_a_shadow_only_around_it) {
  block(root(), {0, 0, 100, 100}, WHITE);
  BoxStyle style = BoxStyle::flat({0, 0, 1, 0.5}, 20);
  style.border = RED;
  style.border_width = {4, 0, 0, 10};
  style.shadow = BLACK;
  style.shadow_size = 12;
  root().add<Drawing>([=](Canvas& canvas) { canvas.box(style, {20, 20, 60, 60}); });
  Image image = look();
  EXPECT_TRUE(shows(image, 50, 50, {0.5, 0.5, 1}));  // no shadow beneath
  EXPECT_TRUE(shows(image, 50, 21, RED));
  EXPECT_TRUE(shows(image, 25, 50, RED));
  EXPECT_TRUE(shows(image, 78, 50, {0.5, 0.5, 1}));
  EXPECT_LT(image.at(50, 82).r, 0.6f);
  EXPECT_GT(image.at(50, 95).r, 0.95f);
}

TEST_F(Drawn, a_large_box_has_no_seams) {
  block(root(), {0, 0, 100, 100}, WHITE);
  BoxStyle style = BoxStyle::flat({0, 0, 0, 0.5}, 9);
  style.shadow = {0, 0, 0, 0.5}, style.shadow_size = 3;
  root().add<Drawing>([=](Canvas& canvas) { canvas.box(style, {10.3, 10.7, 80.1, 79.4}); });
  Image image = look({777, 777});
  Color middle = image.at(388, 388);
  EXPECT_NEAR(middle.r, 0.5f, 0.01f);
  for (int y = 110; y < 670; y++) for (int x = 110; x < 670; x++) ASSERT_TRUE(image.at(x, y) == middle) << x << ", " << y;
}

TEST_F(Drawn, translucent_lines_have_one_colour_in_their_corners) {
  block(root(), {0, 0, 100, 100}, WHITE);
  root().add<Drawing>([](Canvas& canvas) {
    Vec2 points[] = {{10, 80}, {50, 20}, {90, 80}};
    canvas.lines(points, 14, {0, 0, 0, 0.5}, true);
  });
  Image image = look({400, 400});
  for (int y = 0; y < 400; y++) for (int x = 0; x < 400; x++) ASSERT_GE(image.at(x, y).r, 0.48f) << x << ", " << y;
  EXPECT_TRUE(shows(image, 200, 80, {0.5, 0.5, 0.5}));
}

TEST_F(Drawn, added_light_brightens_and_hollow_polygons_stay_hollow) {
  block(root(), {0, 0, 100, 100}, {0.5, 0, 0});
  block(root(), {0, 0, 50, 50}, {0.25, 0.5, 0}).blend = Blend::ADD;
  root().add<Drawing>([](Canvas& canvas) {
    Vec2 notched[] = {{60, 60}, {95, 60}, {95, 95}, {60, 95}, {78, 78}};
    canvas.polygon(notched, BLUE);
  });
  Image image = look();
  EXPECT_TRUE(shows(image, 25, 25, {0.75, 0.5, 0}));
  EXPECT_TRUE(shows(image, 80, 65, BLUE));
  EXPECT_TRUE(shows(image, 64, 78, {0.5, 0, 0}));
}

TEST_F(Drawn, a_part_cut_from_a_picture_has_smooth_edges) {
  root().add<Drawing>([](Canvas& canvas) {
    Vec2 slope[] = {{0, 20}, {100, 40}, {100, 100}, {0, 100}}, places[] = {{0, 0.2}, {1, 0.4}, {1, 1}, {0, 1}};
    canvas.polygon(slope, places, Picture(Image(100, 100, WHITE)));
  });
  Image image = look({100, 100});
  int between = 0;
  for (int x = 0; x < 100; x++) for (int y = 0; y < 100; y++) between += image.at(x, y).r > 0.1f && image.at(x, y).r < 0.9f;
  EXPECT_GT(between, 50);  // pixels along the slope
  EXPECT_TRUE(shows(image, 50, 36, WHITE));
  EXPECT_TRUE(shows(image, 50, 24, BLACK));
}

TEST_F(Drawn, letters_run_through_their_colours_also_when_turned) {
  constexpr int SIZE = 90, LINE = 85;
  Drawing& letter = root().add<Drawing>([](Canvas& canvas) {
    TextLook look;
    look.shades = Shades{RED, GREEN, BLUE};
    canvas.text("I", default_font(), SIZE, {40, LINE}, look);
  });
  letter.pivot = {50, 50};
  for (bool turned : {false, true}) {
    letter.rotation = turned ? maths::TURN / 4 : 0;
    Image image = look();
    auto ink = [&](int above) {  // the brightest place of the stem, so far above its line
      int down = LINE - above;
      Color best{0, 0, 0};
      for (int i = 0; i < 100; i++) {
        Color c = turned ? image.at(99 - down, i) : image.at(i, down);
        if (c.r + c.g + c.b > best.r + best.g + best.b) best = c;
      }
      return best;
    };
    const int high = int(default_font().capitals(SIZE));
    EXPECT_GT(ink(high - 4).r, 0.8f) << turned;
    EXPECT_GT(ink(high / 2).g, 0.9f) << turned;
    EXPECT_GT(ink(4).b, 0.8f) << turned;
    EXPECT_LT(ink(high - 4).b + ink(4).r, 0.05f) << turned;
  }
}

TEST_F(Drawn, materials_shade_with_inputs_of_their_own) {
  Picture white(Image(10, 10, WHITE));
  auto add = [&](Vec2 at) -> Item& {
    auto& item = root().add<Drawing>([=](Canvas& canvas) { canvas.picture(white, {0, 0, 40, 40}); });
    item.position = at;
    return item;
  };
  Material tinted = Material::of("test_tinted", "vec4 ink = vec4(1.0, 0.0, 0.0, 1.0); sampler2D mask;", "return vec4(ink.rgb * picture(uv).rgb, texture(mask, uv).a);");
  Image half(2, 1, WHITE);
  half.set(0, 0, {1, 1, 1, 0});
  tinted.set("mask", Picture(half));
  Material other = tinted.copy();
  other.set("ink", BLUE);
  add({0, 0}).material = tinted;
  add({50, 0}).material = other;
  Item& grey = add({0, 50});
  grey.material = materials::grey(), grey.tint = {1, 0, 0};
  add({50, 50}).material = materials::rounded({40, 40}, 20);
  Image image = look();
  EXPECT_TRUE(shows(image, 38, 20, RED));
  EXPECT_TRUE(shows(image, 2, 20, BLACK));
  EXPECT_TRUE(shows(image, 88, 20, BLUE));
  EXPECT_TRUE(shows(image, 20, 70, {0.299, 0.299, 0.299}));
  EXPECT_TRUE(shows(image, 70, 70, WHITE));
  EXPECT_TRUE(shows(image, 52, 52, BLACK));
  tinted.set("ink", GREEN);
  EXPECT_TRUE(shows(look(), 38, 20, GREEN));
}

TEST_F(Drawn, a_surface_is_a_picture_that_can_be_read) {
  auto& surface = root().add<Surface>(Vec2(20, 20), Surface::ONCE);
  Item& dot = block(surface, {0, 0, 10, 20}, RED);
  root().add<Drawing>([live = surface.picture()](Canvas& canvas) { canvas.picture(live, {50, 50, 40, 40}); });
  Later<Image> pixels = surface.read();
  Image image = look();
  EXPECT_TRUE(shows(image, 5, 5, BLACK));  // not where it stands
  EXPECT_TRUE(shows(image, 55, 70, RED));
  ASSERT_TRUE(pixels.ready());
  EXPECT_TRUE(pixels.value().at(2, 2) == RED);
  EXPECT_EQ(pixels.value().at(15, 2).a, 0);

  dot.position.x = 10;
  EXPECT_TRUE(shows(look(), 55, 70, RED));  // drawn once
  surface.refresh();
  EXPECT_TRUE(shows(look(), 85, 70, RED));
}

TEST_F(Drawn, a_surface_shows_nothing_until_it_was_drawn) {
  auto& surface = root().add<Surface>(Vec2(20, 20));
  surface.visible = false;
  block(surface, {0, 0, 20, 20}, RED);
  Material grey = materials::grey();
  for (bool shaded : {false, true}) {
    auto& item = root().add<Drawing>([live = surface.picture()](Canvas& canvas) { canvas.picture(live, {0, 0, 40, 40}); });
    item.position = {shaded ? 50 : 0, 50};
    if (shaded) item.material = grey;
  }
  Image image = look();
  EXPECT_TRUE(shows(image, 20, 70, BLACK));
  EXPECT_TRUE(shows(image, 70, 70, BLACK));
  surface.visible = true;
  image = look();
  EXPECT_TRUE(shows(image, 20, 70, RED));
  EXPECT_TRUE(shows(image, 70, 70, {0.299, 0.299, 0.299}));
}

TEST_F(Drawn, glass_shows_the_softened_screen_beneath_it) {
  for (int x = 0; x < 100; x += 4) block(root(), {x, 0, 2, 100}, WHITE);
  root().add<ScreenCopy>().blur = 10;
  BoxStyle style = BoxStyle::flat({1, 0, 0, 0.5});
  style.glass = true;
  root().add<Drawing>([=](Canvas& canvas) { canvas.box(style, {20, 20, 60, 60}); });
  Image image = look();
  for (int x = 40; x < 60; x++) ASSERT_TRUE(shows(image, x, 50, {0.75, 0.25, 0.25}, 0.04f));
}
