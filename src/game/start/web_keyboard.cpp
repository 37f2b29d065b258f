#include "game/start/web_keyboard.h"
#include "base/json.h"
#include "base/package.h"
#include "base/text.h"
#include "engine/controls/field.h"
#include "engine/system/page.h"
#include "engine/system/window.h"
#include "engine/tree/tree.h"
#include "game/start/phone_page.h"

namespace web_keyboard {
namespace {

constexpr const char *SCRIPT = "data/page/keyboard.js", *OBJECT = "TrelvoKeyboard";

class Bridge : public Node {
 protected:
  void enter() override {
    Page& page = *Page::current();
    page.run(package::read(SCRIPT).value_or(""));
    if (!page.has_object(OBJECT)) return;  // fields then take what the browser gives them
    page.set_callback(OBJECT, "cb", [self = Handle(*this)](const Value& arguments) { if (self) self->answer(arguments); });
    tree().focus_changed.connect(*this, [this](Control* control) { open(dynamic_cast<TextField*>(control)); });
  }

 private:
  void open(TextField* field) {
    if (!field || field_ == field || !field->editable || field->disabled || !field->calls_keyboard) return;
    field_ = field;
    before_ = field->text();
    bool many_lines = dynamic_cast<TextArea*>(field);
    std::string title = text::trim(field->placeholder->shown());
    if (title.empty()) title = both("Type here", "พิมพ์ข้อความ").shown();
    auto quoted = [](const Text& words) { return json::quoted(words.shown()); };
    auto flag = [](bool on) { return on ? "true" : "false"; };
    std::string arguments = text::join({json::quoted(before_), std::to_string(many_lines ? 0 : field->most), flag(field->secret), json::quoted(title),
                                        quoted(both("OK", "ตกลง")), quoted(both("Cancel", "ยกเลิก")), flag(many_lines), quoted(both("Tap the box to type", "แตะที่ช่องเพื่อพิมพ์"))}, ", ");
    Page::current()->run("TrelvoKeyboard.show(" + arguments + ")");
    at_frame_end(*this, [this] { hand_over(); });
  }

  // The game's own text input would take the keyboard back.
  void hand_over() {
    if (!field_) return;
    Window::current().set_text_input(false);
    Page::current()->run("setTimeout(() => { if (window.TrelvoKeyboard) TrelvoKeyboard.focus() }, 0)");
  }

  void answer(const Value& arguments) {
    if (arguments.size() < 2 || !field_) return;
    std::string kind = arguments[0].text(), written = kind == "cancel" ? before_ : arguments[1].text();
    Handle<TextField> field = field_;
    if (kind != "input") field_ = {};
    if (field->text() != written) field->write(written);
    if (field && kind == "ok" && !dynamic_cast<TextArea*>(field.get())) field->submitted.emit(written);
    if (field && kind != "input") field->give_up_focus();
  }

  Handle<TextField> field_;
  std::string before_;
};

}  // namespace

void ensure(Tree& tree) {
  if (phone_page::is_phone() && !tree.root().child(NAME)) named(NAME, tree.root().add<Bridge>());
}

}  // namespace web_keyboard
