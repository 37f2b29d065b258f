// A browser page that does what a test says: it answers scripts, has the objects that it was given, and calls back.
//
//   ScriptedPage& page = ScriptedPage::open();
//   page.objects = {"TrelvoExtra"};
//   page.when("status()", [] { return Value(R"({"done":1})"); });
//   page.call("TrelvoKeyboard", "cb", list_of("text", 3));
#pragma once
#include <map>
#include <set>
#include <string>
#include <vector>
#include "engine/system/page.h"

class ScriptedPage : public Page {
 public:
  static ScriptedPage& open();                    // it is Page::current() until the test ends

  std::set<std::string> objects;
  std::vector<std::string> scripts;               // all that ran, in order
  void when(std::string part, std::function<Value()> answer) { answers_.emplace_back(std::move(part), std::move(answer)); }
  bool call(const std::string& object, const std::string& member, const Value& arguments);  // false: nobody listens
  bool ran(std::string_view part) const;

  Value run(const std::string& script) override;  // the latest answer whose part is in the script
  bool has_object(const std::string& name) override { return objects.count(name) > 0; }
  void set_callback(const std::string& object, const std::string& member, std::function<void(const Value&)> call) override { callbacks_[object + "." + member] = std::move(call); }

 private:
  std::vector<std::pair<std::string, std::function<Value()>>> answers_;
  std::map<std::string, std::function<void(const Value&)>> callbacks_;
};
