// The smallest program of the engine in a page: a picture, Thai text, a field, a button, a request and a socket. When the
// game does not start in a browser, this tells whether the engine does: build the target `trial`, and let its .js and .wasm take
// the place of the game's own in build/site.
#include "base/edition.h"
#include "base/package.h"
#include "base/text.h"
#include "engine/app.h"
#include "engine/canvas/canvas.h"
#include "engine/controls/boxes.h"
#include "engine/controls/button.h"
#include "engine/controls/field.h"
#include "engine/controls/label.h"
#include "engine/controls/panel.h"
#include "engine/net/http.h"
#include "engine/net/socket.h"
#include "engine/system/page.h"

namespace {

class Trial : public Control {
 protected:
  void enter() override {
    cover_parent();
    add<ColorArea>(rgb(0xfff3d6)).cover_parent();
    add<PictureArea>(pictures::load("assets/ui/logo/trelvo_logo.png")).place({40, 30, 480, 240});
    Label& thai = add<Label>(exact("ฮีโร่บนกำแพงบังเกอร์ต้านฝูงมอนสเตอร์ไว้ได้ทุกคืน แล้วกลับมาปลูกผักในสวน"), 26, rgb(0x3a4450));
    thai.wrap = true;
    thai.place({560, 50, 420, 200});
    TextField& field = add<TextField>(exact("Type here"), 40);
    field.place({40, 300, 480, 50});
    Label& said = add<Label>(exact("-"), 22, rgb(0x3a4450));
    said.place({560, 300, 600, 50});
    field.edited.connect(*this, [&said](const std::string& words) { said.text = exact(words); });
    Button& button = add<Button>(exact("Ask the server"));
    button.place({40, 370, 480, 60});
    answer_ = &add<Label>(exact("-"), 22, rgb(0x3a4450));
    answer_->place({560, 380, 660, 160});
    answer_->wrap = true;
    button.pressed.connect(*this, [this] { ask(); });
    const auto& words = edition().arguments;
    Picture picture(Image(32, 32, {1, 0.5, 0.25, 1}));
    for (int i = 0; !words.empty() && i < text::to_whole(words[0], 0); i++) add<Sprite>(picture, i);
  }

  // How much a page can carry: index.html?arguments=10000
  class Sprite : public Item {
   public:
    Sprite(const Picture& picture, int number) : picture_(picture), at_(float(number % 128) * 10, float(number / 128) * 9), phase_(float(number)) {}

   protected:
    void draw(Canvas& canvas) override { canvas.picture(picture_, {-16, -16, 32, 32}); }
    void update(double seconds) override {
      phase_ += float(seconds);
      position = at_ + Vec2(phase_ - std::floor(phase_), 0.5f) * 8;
    }

   private:
    Picture picture_;
    Vec2 at_;
    float phase_;
  };

  Task ask() {
    http::Request request;
    request.url = Page::current()->run("location.origin + '/echo'").text();
    request.method = "POST", request.body = "สวัสดี";
    request.headers = {{"X-Trial", "yes"}};
    http::Transfer transfer = http::send(std::move(request));
    http::Reply reply = co_await transfer;
    std::string lines = std::to_string(reply.status) + " " + reply.body + reply.problem;
    answer_->text = exact(lines);
    Socket socket(Page::current()->run("location.origin.replace('http', 'ws') + '/socket'").text());
    std::optional<std::string> heard;
    for (bool sent = false; !heard && socket.state() != Socket::CLOSED;) {
      if (!sent && socket.state() == Socket::OPEN) sent = socket.send("ลาก่อน");
      heard = socket.receive();
      co_await next_frame();
    }
    answer_->text = exact(lines + "\nsocket: " + heard.value_or("closed"));
  }

  Label* answer_ = nullptr;
};

}  // namespace

int main(int count, char** words) {
  edition().read_arguments(count, words);
  App app;
  package::open(words[0]);
  app.open("Trial");
  return app.run([]() -> Own<Item> { return make<Trial>(); });
}
