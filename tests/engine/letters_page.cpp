// Letters at many sizes, with outlines and shadows, standing, turned and growing.
#include "engine/canvas/canvas.h"
#include "engine/text/font.h"
#include "engine/tree/tween.h"
#include "stage/snap.h"

SNAP_PAGE("letters") {
  page.add<Drawing>([](Canvas& canvas) {
    canvas.rect({0, 0, 1280, 720}, rgb(0xf5efe0));
    float y = 30;
    for (int size : {12, 13, 14, 16, 17, 20, 24, 30, 44, 72}) {
      y += float(size) * 0.8f;
      canvas.text("The camp is quiet tonight 0123456789", default_font(), size, {30, y}, {.ink = rgb(0x38434a)});
      y += float(size) * 0.5f;
    }
    y += 20;
    for (int size : {12, 14, 17, 20, 30, 44}) {
      y += float(size) * 1.1f;
      canvas.text("คืนนี้ค่ายเงียบสงบ ผู้พิทักษ์ที่ดีที่สุด ปั้นน้ำแข็ง", default_font(), size, {30, y}, {.ink = rgb(0x38434a)});
      y += float(size) * 0.6f;
    }
    TextLook look{.ink = WHITE, .outline = rgb(0x141d20), .outline_width = 2};
    canvas.text("WAVE 12", default_font(), 40, {760, 60}, look);
    look.outline_width = 6, look.shadow = rgb(0x000000, 0.4), look.shadow_offset = {3, 5}, look.shadow_outline = 6;
    canvas.text("BOSS 9,999", default_font(), 60, {760, 140}, look);
    look.outline_width = 16;
    canvas.text("WAxM", default_font(), 90, {760, 260}, look);
    canvas.push(Transform::of({760, 420}, -0.2));
    canvas.text("Turned a little", default_font(), 30, {}, {.ink = rgb(0x7443cf)});
    canvas.pop();
    look = {.outline = rgb(0x5a2410), .outline_width = 6, .shades = Shades{rgb(0xfff3b0), rgb(0xffd24a), rgb(0xff8a26)}};
    canvas.text("Happy!", default_font(), 70, {836, 600}, look);
    canvas.push(Transform::of({1070, 650}, -0.4));
    canvas.text("Happy!", default_font(), 70, {}, look);
    canvas.pop();
  });
  auto& growing = page.add<Drawing>([](Canvas& canvas) { canvas.text("Growing", default_font(), 20, {}, {.ink = rgb(0xe0424f)}); });
  growing.position = {1000, 420};
  tween(growing).scale(growing, {3, 3}, 5);
  auto& grown = page.add<Drawing>([](Canvas& canvas) { canvas.text("Grown", default_font(), 20, {}, {.ink = rgb(0x2f9a58)}); });
  grown.position = {1000, 500};
  tween(grown).scale(grown, {3, 3}, 0.5);
}
