// A folder of the test's own that lies over the game's content as long as this lives: for pictures that need no baking,
// and for files that are broken or go missing.
#pragma once
#include <gtest/gtest.h>
#include "base/files.h"
#include "base/package.h"
#include "engine/canvas/picture.h"

struct ContentFolder {
  const std::string folder = files::user("content");
  ContentFolder() {
    files::make_folder(folder);
    EXPECT_TRUE(package::mount(folder, package::Where::OVER));
  }
  ~ContentFolder() { package::unmount(folder); }
  ContentFolder(const ContentFolder&) = delete;

  std::string file(const std::string& path) const { return folder + "/" + path; }
  std::string paint(const std::string& path, const Image& image) const {  // answers the path, as the game asks for it
    EXPECT_TRUE(image.save_png(file(path))) << path;
    return path;
  }
};
