/*
 * Lets the player type or paste a code, sends it to the server and shows what came of it, all on a
 * ticket in a layer of its own above the pages. The field keeps the code in capitals; redeem()
 * posts it, puts the outcome on the strip through tell() and the gifts below through show_gifts().
 * The gifts themselves come by mail, so they are read from the mails in the server's answer.
 * Callbacks of the buttons and the clipboard hold a Handle and do nothing once the ticket has
 * gone.
 */
#include "game/events/gift_code.h"
#include <algorithm>
#include "base/edition.h"
#include "base/text.h"
#include "engine/controls/field.h"
#include "engine/system/machine.h"
#include "engine/tree/tree.h"
#include "game/events/coupon.h"
#include "game/events/letter.h"
#include "game/events/mails.h"
#include "game/goods/item_names.h"
#include "game/hub/game.h"
#include "game/hub/places.h"
#include "game/look/motion.h"
#include "game/look/canvas_layer.h"
#include "game/look/dusk.h"
#include "game/look/icon_visual.h"
#include "game/look/ornaments.h"
#include "game/look/paper.h"
#include "game/look/thai_wrap.h"
#include "game/look/ui_fonts.h"
#include "game/online/online_client.h"
#include "game/online/server_words.h"
#include "game/rules/refusals.h"
#include "game/sound/game_audio.h"
#include "game/start/phone_page.h"

namespace gift_code {
namespace {

constexpr const char* NAME = "RedeemCode";
constexpr const char *GIFT = "assets/ui/imagegen_v0769/base/event.png", *ENVELOPE = "assets/ui/imagegen_v0769/base/mail.png";
constexpr int LAYER = 105, LONGEST = 32;         // above pages and their tooltips
constexpr Rect CARD{340, 112, 600, 560};
constexpr float TEAR = 300;

// The server's reasons are compared word for word, so a change of wording there ends in the last
// line. That one passes any other reason through server_words::friendly().
Text refusal(const std::string& reason) {
  if (reason == "Invalid code") return both("Invalid code", "โค้ดไม่ถูกต้อง");
  if (reason == "Code not found or expired") return both("Code not found or expired", "ไม่พบโค้ดหรือโค้ดหมดอายุ");
  if (reason == "Code fully used") return both("This code has been fully used", "โค้ดถูกใช้ครบแล้ว");
  if (reason == "Code already used") return both("You already used this code", "คุณใช้โค้ดนี้ไปแล้ว");
  if (reason == refusals::TOO_MANY) return both("Too many tries, wait a moment", "ลองบ่อยเกินไป รอสักครู่แล้วลองใหม่");
  if (letter::not_offered(reason)) return both("Gift codes are not open yet", "ยังไม่เปิดใช้โค้ดของขวัญ");
  return exact(server_words::friendly(reason));
}

// What the newest mail for this code brings.
Value gifts_in(const Value& mails, const std::string& code) {
  // Goes from the last mail to the first, so the last one that fits wins; with no mails the loop
  // ends before its first step. A mail fits only if its body is exactly "Code " and the code in
  // capitals, as redeem() sent it.
  for (size_t i = mails.size(); i--;)
    if (mails[i]["body"].text() == "Code " + code && mails[i]["rewards"].is_dict()) return mails[i]["rewards"];
  return Value::dict();
}

// The pointers at the end are null until enter() has run build(), and the controls they point to
// belong to the ticket's canvas. `result_` and `gifts_` are bare holders: tell() and show_gifts()
// empty them and fill them anew, while the rest of the ticket stays as it is.
class Ticket : public CanvasLayer {
 public:
  explicit Ticket(Game& game) : CanvasLayer(LAYER), game_(game) { name = NAME; }

 protected:
  void enter() override {
    CanvasLayer::enter();
    canvas().name = "RedeemCodeStage";
    canvas().theme = game_.theme;
    ColorArea& dusk = named("RedeemCodeDim", lay_dusk(canvas(), Rect(Vec2(), Game::CANVAS).grown(2000)));
    // Keeps presses from the page beneath; one with the left button closes the ticket.
    dusk.pointer = Pointer::STOP;
    dusk.on_input([this](const InputEvent& event) {
      if (event.kind == InputEvent::PRESS && event.button == PointerButton::LEFT) motion::go(*this);
      return true;
    });
    tree().watch_keys(*this, [this](const InputEvent& event) {  // none of them is for the page beneath
      if (event.kind == InputEvent::KEY_DOWN && event.key == Key::ESCAPE) motion::go(*this);
      return true;
    });
    build();
    motion::come(canvas(), *card_);
  }

 private:
  void build() {
    card_ = &named("RedeemCodeCard", canvas().add<Control>());
    card_->place(CARD);
    // A press on the card ends here and does not reach the dusk, which would close the ticket.
    card_->pointer = Pointer::STOP;
    coupon::lay(*card_, TEAR);
    icon_visual::shadow(game_.picture(*card_, GIFT, {245, -52, 110, 110}));
    game_.heading(*card_, both("Enter gift code", "กรอกโค้ดของขวัญ"), {60, 66, 480, 46}, 31).aligned(Across::CENTRE);
    add_field();
    result_ = &card_->add<Control>();
    gifts_ = &card_->add<Control>();
    show_gifts(Value::dict());

    // The press runs again with the server's answer, when this ticket has gone.
    Button& mail = named("RedeemCodeMail", game_.button(*card_, both("Open mail", "เปิดจดหมาย"), {180, 488, 240, 48}, [&game = game_, ticket = Handle<Ticket>(*this)] {
      // The ticket goes before the mail page opens, since its layer would lie above that page.
      if (ticket) ticket->remove();
      places::open(game, "mail");
    }, 19));
    mail.icon = pictures::load(ENVELOPE);
    mail.icon_width = 28;
    Button& close = named("RedeemCodeX", game_.button(*card_, "X", {566, -8, 42, 42}, [ticket = Handle<Ticket>(*this)] { if (ticket) motion::go(*ticket); }));
    for (Button* button : {&mail, &close}) warm_glass::on_paper(*button);

    if (mails::online(game_)) {
      if (!phone_page::is_phone()) at_frame_end(*field_, [this] { field_->take_focus(); });  // there the keyboard would hide the page
      return;
    }
    // Offline the ticket still opens, but field and buttons are dead and the strip says why. The
    // focus goes to the close button, so that a key press has somewhere to land.
    close.take_focus();
    field_->editable = false;
    go_->disabled = paste_->disabled = true;
    tell(both("Sign in online to redeem codes", "เข้าสู่ระบบออนไลน์ก่อนจึงจะกรอกโค้ดได้"), false);
  }

  void add_field() {
    constexpr float TOP = 130, HIGH = 58, LEFT = 34;
    field_ = &named("RedeemCodeInput", card_->add<TextField>(both("Type your code", "พิมพ์โค้ดที่นี่"), LONGEST));
    field_->place({LEFT, TOP, 286, HIGH});
    warm_glass::bright_field(*field_, 16);
    field_->edited.connect([this](const std::string& typed) { write(typed, field_->caret()); });
    // Enter goes the way of the button, so there is one path to redeem().
    field_->submitted.connect([this](const std::string&) { go_->press(); });
    go_ = &named("RedeemCodeGo", game_.button(*card_, both("Redeem", "แลกรับ"), {416, TOP, 150, HIGH}, [ticket = Handle<Ticket>(*this)] { if (ticket) ticket->redeem(); }, 23));
    warm_glass::gold_button(*go_);
    paste_ = &named("RedeemCodePaste", game_.button(*card_, both("Paste", "วาง"), {LEFT + 292, TOP + 6, 78, HIGH - 12},
        [ticket = Handle<Ticket>(*this)] { if (ticket) ticket->ask_for_copy(); }, 17));
    warm_glass::on_paper(*paste_);
  }

  void write(const std::string& code, size_t caret) {
    const std::string capitals = text::upper(code);
    // Text that is in capitals already is left alone, and the caret with it. Otherwise the caret
    // is put back after set_text(), so typing in the middle of a code goes on where it was.
    if (capitals == field_->text()) return;
    field_->set_text(capitals);
    field_->set_caret(caret);
  }

  void ask_for_copy() {
    machine::ask_for_clipboard([ticket = Handle<Ticket>(*this)](const std::string& copied) { if (ticket) ticket->paste(copied); });
  }
  void paste(const std::string& copied) {
    // Spaces inside go as well: " ab 12 " becomes "ab12", and write() makes it "AB12".
    const std::string code = text::replace(text::trim(copied), " ", "");
    if (!field_->editable || (code.empty() && !edition().web)) return;
    if (!code.empty()) write(code, LONGEST);  // whoever refuses the browser pastes by hand
    // With nothing pasted the field needs the focus for a paste by hand, on a phone too. After a
    // paste that worked, a phone is spared its keyboard.
    if (code.empty() || !phone_page::is_phone()) field_->take_focus();
  }

  // Pressed again after a lost answer, it is the same wish to the server.
  Task redeem() {
    if (busy_ || !mails::online(game_)) co_return;
    const std::string code = text::upper(text::trim(field_->text()));
    if (code.empty()) {
      tell(both("Type a code first", "พิมพ์โค้ดก่อน"), false);
      co_return;
    }
    // Until the answer is there, a second press ends at the first line of redeem(). Both ways out
    // below come after the button has been set free again.
    busy_ = true;
    go_->disabled = true;
    go_->text = exact("...");
    const Value wish = dict_of("code", code);
    Value reply = co_await game_.online_client->post("/code/redeem", wish);
    busy_ = false;
    go_->disabled = false;
    go_->text = both("Redeem", "แลกรับ");
    // The typed code stays in the field after a refusal, so it can be mended or sent once more.
    if (reply.has("error")) {
      tell(refusal(reply["error"].text()), false);
      co_return;
    }
    game_.online_client->take(reply);
    field_->set_text("");
    tell(both("Rewards sent to your mailbox", "ส่งของรางวัลไปที่กล่องจดหมายแล้ว"), true);
    // Looks for the code as it was sent, since the field is empty by now. If no mail fits,
    // show_gifts() falls back to the envelope.
    show_gifts(gifts_in(reply["state"]["mail"], code));
    if (game_.sfx) game_.sfx->play("reward");
  }

  void tell(const Text& words, bool good) {
    constexpr int SIZE = 18;
    const Color tone = good ? rgb(0xa9d8b0) : rgb(0xefa9a2), ink = good ? rgb(0x2e6a3c) : rgb(0x8a3a33);
    // As wide as its words, within 200 and 532: words of 100 with a tick need 100 + 44 + 24 = 168
    // and get 200, so the strip begins at 200 on the card of 600. At 532 it leaves 34 at each
    // side, as the field does. The larger `left` makes room for the tick.
    const float left = good ? 44 : 16, wide = std::clamp(text_width(words, ui_fonts::bold(), SIZE) + left + 24, 200.0f, 532.0f);
    result_->remove_children();
    Panel& strip = named("RedeemCodeResult", slip(*result_, {(CARD.width - wide) / 2, 206, wide, 42}, WHITE.mix(tone, 0.42), 21, tone, 2));
    if (good) tick(strip, {24, 21}, 12);
    Label& label = game_.heading(strip, words, {left, 0, wide - left - 14, 42}, SIZE, lit(ink)).aligned(Across::CENTRE);
    thai_wrap::fit(label, SIZE, 11, 2);
  }

  void show_gifts(const Value& gifts) {
    constexpr float SIDE = 86, STEP = SIDE + 22, TOP = 356;
    constexpr size_t MOST = 5;
    std::vector<std::pair<std::string, int64_t>> shown;
    // Amounts of zero or less are left out, and so is whatever comes after the fifth gift.
    for (const auto& [id, amount] : gifts.entries()) if (amount.whole() > 0 && shown.size() < MOST) shown.emplace_back(id, amount.whole());
    gifts_->remove_children();
    const Text words = shown.empty() ? both("Rewards are sent to your mailbox", "ของรางวัลจะส่งไปที่กล่องจดหมาย") : both("Rewards in your mail", "ของรางวัลในจดหมาย");
    game_.label(*gifts_, words, {40, 316, 520, 28}, 18, Game::INK_MUTED).aligned(Across::CENTRE);
    if (shown.empty()) game_.picture(*gifts_, ENVELOPE, {250, 362, 100, 100}).tint = WHITE.alpha(0.45);
    // Centres the row, which is STEP for each tile less the gap of 22 after the last: three tiles
    // are 302 wide and begin at 149, five are 518 and begin at 41.
    float x = (CARD.width - STEP * float(shown.size()) + STEP - SIDE) / 2;
    for (const auto& [id, amount] : shown) {
      reward_tiles(game_, *gifts_, {x, TOP, SIDE, SIDE}, dict_of(id, amount));
      // 10 wider than the tile at each side, which makes 106 of a STEP of 108, so neighbouring
      // names do not touch.
      Label& caption = game_.label(*gifts_, item_names::name(id), {x - 10, TOP + SIDE + 6, SIDE + 20, 22}, 14, Game::INK_MUTED).aligned(Across::CENTRE);
      thai_wrap::fit(caption, 14, 10, 1);
      x += STEP;
    }
  }

  Game& game_;
  Control *card_ = nullptr, *result_ = nullptr, *gifts_ = nullptr;
  TextField* field_ = nullptr;
  Button *go_ = nullptr, *paste_ = nullptr;
  bool busy_ = false;
};

}  // namespace

void open(Game& game) {
  // There is one ticket at a time: opening it again starts with an empty field.
  if (Node* before = game.child(NAME)) before->remove();
  game.add<Ticket>(game);
}

places::List places_here() {
  static const places::Place LIST[] = {{"gift_code", [](Game& game, const Value&) { open(game); }}};
  return LIST;
}

}  // namespace gift_code
