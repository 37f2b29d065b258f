// Covers the whole window and not only the canvas in its middle: what lies behind a page, over a scene that is wider than that.
#pragma once

class Control;

void cover_window(Control& veil);  // below something as large as the canvas
