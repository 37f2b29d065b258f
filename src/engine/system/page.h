// The browser page around the web build, behind one interface: scripts run in it, its objects, its address.
// On the desktop there is none; tests put a scripted one in its place.
#pragma once
#include <functional>
#include <memory>
#include <string>
#include "base/value.h"

class Page {
 public:
  virtual ~Page() = default;
  static Page* current();                        // none outside the web build
  static void set_current(std::unique_ptr<Page> page);

  virtual Value run(const std::string& script) = 0;  // its text, number or flag; texts go into scripts as json::quoted()
  virtual bool has_object(const std::string& name) = 0;
  // Makes `object.member` in the page call back with its arguments; it stays valid while the page lives.
  virtual void set_callback(const std::string& object, const std::string& member, std::function<void(const Value& arguments)> call) = 0;
};
