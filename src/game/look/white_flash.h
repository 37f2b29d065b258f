// What has just become another thing shines white for a moment, and then shows what it is now.
#pragma once

class Control;

void white_flash(Control& control, float radius, double wait = 0);  // radius: of its corners; wait: seconds, so that rows follow each other
