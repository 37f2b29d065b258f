// Test profiles beside the player's own save, each with a save and a settings file of its own. The hub asks here which
// files to use; the page on which slots are made and switched is the hub's.
#pragma once
#include <string>
#include "base/object.h"
#include "base/value.h"

class ProfileSlots : public Object {
 public:
  ProfileSlots();
  std::string index_path, test_root;
  std::string active = "main";
  Value slots = dict_of("main", "Original profile");  // id -> name, oldest first

  void load_index();
  bool save_index() const;
  std::string save_path(const std::string& id) const;
  std::string settings_path(const std::string& id) const;
  // A new slot with plenty of gold and tickets; its id, or empty when it could not be saved.
  std::string create_slot(const std::string& name, bool persistent = true);
  // Makes a slot the active one; on failure the old one stays. The caller then restarts the scene.
  bool activate(const std::string& id, bool persistent);
};
