/*
 * Plays fingers, a mouse wheel and a keyboard into buttons, toggles, sliders, scroll views and
 * text fields, and checks what they hold, show and report. ControlsTest gathers reports in clicks
 * and values, ScrollTest adds a view whose content is longer than itself, and PhonesKeyboard turns
 * edits of a whole text into Backspaces and letters. A test that feeds events by hand runs a
 * Frame, or goes on to a touch, before it reads the result. The fixture is made anew for each
 * test, so nothing gathered carries over.
 */
#include <algorithm>

#include "engine/base/Letters.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/InputField.h"
#include "engine/ui/ScrollRect.h"
#include "engine/ui/Slider.h"
#include "engine/ui/TextGraphic.h"
#include "engine/ui/Toggle.h"
#include "support/InterfacePage.h"
#include "support/Pictures.h"

namespace {

using namespace engine;

struct ControlsTest : tests::InterfacePage {
  static void SetUpTestSuite() { tests::AddFonts(); }
  int clicks = 0;
  std::vector<float> values;
  void Count() { ++clicks; }
  void Note(float value) { values.push_back(value); }
};

TEST_F(ControlsTest, AButtonAnswersOnlyWhileItMayBeUsed) {
  Node& window = Box("window", {0, 0, 400, 400}).GetNode();
  auto* group = window.Add<CanvasGroup>();
  auto* button = Box("button", {0, 0, 100, 100}, &window).GetNode().Add<Button>();
  button->Clicked.Add(On<&ControlsTest::Count>(this));
  auto* graphic = button->GetNode().Get<Graphic>();
  Tap({50, 50});
  EXPECT_EQ(clicks, 1);
  EXPECT_EQ(graphic->tint, Color());
  // The group sits on the parent, so the button is shut off while its own interactable stays true.
  // No Frame comes before the tint is read, so the switch has to show at once.
  group->interactable = false;
  EXPECT_EQ(graphic->tint, button->disabledColor);
  Tap({50, 50});
  EXPECT_EQ(clicks, 1);
  group->interactable = true;
  EXPECT_EQ(graphic->tint, Color());
  button->interactable = false;
  Tap({50, 50});
  EXPECT_EQ(clicks, 1);
}

TEST_F(ControlsTest, APressedFaceGoesDownAndComesBackToItsPlace) {
  Node& node = Box("button", {0, 0, 100, 100}).GetNode();
  RectTransform& face = Box("face", {0, 10, 100, 90}, &node);
  auto* button = node.Add<Button>();
  button->face = &face;
  Touch({50, 50});
  Frame(10);
  EXPECT_NEAR(face.GetAnchoredPosition().y, 2, 1e-3f);
  Move({50, 500});
  Frame(20);
  EXPECT_NEAR(face.GetAnchoredPosition().y, 10, 1e-3f) << "the finger has left it";
  Move({50, 50});
  Frame(10);
  // Switched off while pressed: no frames follow in which the face could travel, so it must be
  // back at once.
  node.SetActive(false);
  EXPECT_NEAR(face.GetAnchoredPosition().y, 10, 1e-3f);
}

TEST_F(ControlsTest, OneToggleOfAGroupIsOn) {
  Node& window = Box("window", {0, 0, 400, 400}).GetNode();
  auto* group = window.Add<ToggleGroup>();
  std::vector<Toggle*> toggles;
  for (float x : {0.0f, 100.0f}) {
    // Made inactive, so that the toggle has its group before it is first enabled.
    Node* node = Node::Create("toggle", &window, false);
    auto* toggle = node->Add<Toggle>();
    toggle->group = group;
    toggles.push_back(toggle);
    Box("area", {x, 0, 100, 100}, node);
    // With anchor and pivot in the lower left corner the area keeps window coordinates: the second
    // covers x from 100 to 200 and is hit at 150.
    RectTransform::Ensure(*node).SetAnchors({0, 0});
    RectTransform::Ensure(*node).SetPivot({0, 0});
    node->SetActive(true);
  }
  Tap({50, 50});
  EXPECT_EQ(group->Active(), toggles[0]);
  Tap({150, 50});
  EXPECT_EQ(group->Active(), toggles[1]);
  EXPECT_FALSE(toggles[0]->isOn);
  Tap({150, 50});
  EXPECT_TRUE(toggles[1]->isOn) << "the last one can't be switched off by hand";
}

TEST_F(ControlsTest, ASliderFollowsTheFingerAndKeepsToItsEnds) {
  Node& node = Box("slider", {100, 0, 400, 60}).GetNode();
  RectTransform& handle = Box("handle", {-30, 0, 60, 60}, &node);
  auto* slider = node.Add<Slider>();
  slider->handle = &handle;
  slider->max = 10;
  slider->wholeNumbers = true;
  slider->Changed.Add(On<&ControlsTest::Note>(this));
  // The track runs from 100 to 500 for values from 0 to 10. A touch at 300 gives 200 / 400 * 10 =
  // 5, 385 gives 7.125 and so 7, and 2000 is held at 10. The Lift changes no value, so it isn't
  // reported.
  Touch({300, 30});
  Move({385, 30});
  Move({2000, 30});
  Lift({2000, 30});
  EXPECT_EQ(values, (std::vector<float>{5, 7, 10}));
  EXPECT_EQ(handle.GetNode().LocalPosition().x, 370);
  // A value set by code is kept within the ends and reported too: -3 becomes 0.
  slider->value = -3;
  EXPECT_EQ(values.back(), 0);
}

struct ScrollTest : ControlsTest {
  void SetUp() override {
    ControlsTest::SetUp();
    view = &Box("view", {0, 0, 400, 400});
    scroll = view->GetNode().Add<ScrollRect>();
    // At -600 the content's top is level with the view's, as -600 + 1000 = 400. So Y() rests
    // between -600, the beginning of the list, and 0, its end.
    content = &Box("content", {0, -600, 400, 1000}, &view->GetNode());
    scroll->content = content;
  }
  float Y() const { return content->GetAnchoredPosition().y; }
  RectTransform *view = nullptr, *content = nullptr;
  ScrollRect* scroll = nullptr;
};

TEST_F(ScrollTest, GlidesOnWhenLetGoAndStopsUnderAFinger) {
  Touch({200, 100});
  for (float y = 120; y <= 200; y += 20) Move({200, y});
  Lift({200, 200});
  const float released = Y();
  Frame(5);
  const float later = Y();
  EXPECT_GT(later, released + 10);
  Touch({200, 200});
  EXPECT_NEAR(Y(), later, 25);
  const float held = Y();
  Frame(5);
  EXPECT_EQ(Y(), held);
}

TEST_F(ScrollTest, GivesALittleAtItsEndAndComesBack) {
  // The list is at its beginning already, so pulling down by 200 goes against the end. Following
  // the finger fully it would come to -800; the bounds ask for a give between 50 and 150.
  Touch({200, 300});
  Move({200, 200});
  Move({200, 100});
  EXPECT_LT(Y(), -650);
  EXPECT_GT(Y(), -750) << "less than the finger moved";
  Lift({200, 100});
  Frame(100);
  EXPECT_EQ(Y(), -600);
  EXPECT_EQ(scroll->velocity, Vec2());
  scroll->movement = ScrollMovement::Clamped;
  Touch({200, 300});
  Move({200, 100});
  EXPECT_EQ(Y(), -600);
}

TEST_F(ScrollTest, PositionsAreSharesOfTheWay) {
  EXPECT_EQ(scroll->NormalizedPosition().y, 1);
  scroll->SetNormalizedPosition({0, 0.25f});
  EXPECT_EQ(Y(), -150);
  EXPECT_EQ(scroll->NormalizedPosition().y, 0.25f);
  // A scroll of -1 moves the content up by 60, toward its end: from -150 to -90.
  Input::Feed({.kind = Kind::Wheel, .position = {200, 200}, .scroll = {0, -1}});
  Feed(Kind::PointerMove, {200, 200}, WindowEvent::Mouse);
  Frame(2);
  EXPECT_EQ(Y(), -90);
}

TEST_F(ScrollTest, ShortContentStaysAtTheSideOfItsPivot) {
  // Content of 100 in a view of 400 has nowhere to scroll. With the pivot at its foot it rests on
  // the lower edge; with the pivot at its top, that pivot goes to 400, the upper edge.
  content->SetHeight(100);
  Frame(100);
  EXPECT_EQ(Y(), 0);
  content->SetPivot({0, 1});
  Frame(100);
  EXPECT_EQ(Y(), 400);
}

TEST_F(ControlsTest, AnInputFieldTakesWhatItsRulesAllow) {
  Node& node = Box("field", {0, 0, 400, 100}).GetNode();
  Node* label = Node::Create("label", &node);
  auto* field = node.Add<InputField>();
  field->label = label->Add<TextGraphic>();
  field->characterLimit = 4;
  auto type = [](const char* text) { Input::Feed({.kind = Kind::Text, .text = text}), Frame(); };
  auto press = [](Key key) { Input::Feed({.kind = Kind::KeyDown, .key = key}), Frame(); };
  type("lost");
  EXPECT_EQ(*field->text, "") << "nobody asked for letters";
  Tap({300, 50});
  // The tab is dropped, and the limit of four counts letters, not bytes: Z, o, ë and ! fill it, so
  // the question mark is turned away.
  type("Zoë\t!?");
  EXPECT_EQ(*field->text, "Zoë!");
  press(Key::Left);
  press(Key::Backspace);
  EXPECT_EQ(*field->text, "Zo!") << "a letter of two bytes goes as one";
  // What is being composed shows in the label at the cursor, but joins the text only when a Text
  // event settles it. That event takes its place and doesn't add a second é.
  Input::Feed({.kind = Kind::Composition, .text = "é"});
  Frame();
  EXPECT_EQ(*field->text, "Zo!");
  EXPECT_EQ(*field->label->text, "Zoé!");
  type("é");
  EXPECT_EQ(*field->text, "Zoé!");
  Tap({900, 900});
  // The line is full already, so the missing x alone would not tell that the focus is gone;
  // IsFocused does.
  type("x");
  EXPECT_FALSE(field->IsFocused());
  EXPECT_EQ(*field->text, "Zoé!");
}

// As fast as a phone's keyboard erases them, and the tap behind them comes in time.
TEST_F(ControlsTest, ManyLettersGoInOneFrame) {
  auto* field = Box("field", {0, 0, 400, 100}).GetNode().Add<InputField>();
  field->Focus();
  Input::Feed({.kind = Kind::Text, .text = "Good luck to all"}), Frame();
  // Sixteen letters less twelve leave "Good". No Frame runs in the loop, so the key events are
  // still waiting when the touch beside the field follows, and have to be worked off before it
  // takes the focus.
  for (int i = 0; i < 12; ++i) {
    Input::Feed({.kind = Kind::KeyDown, .key = Key::Backspace});
    Input::Feed({.kind = Kind::KeyUp, .key = Key::Backspace});
  }
  Touch({900, 900});
  EXPECT_EQ(*field->text, "Good");
}

TEST_F(ControlsTest, AFaceIsOneLetterWhateverThePhoneJoinsToIt) {
  Content::AddBuiltIn("pictures/Faces", Picture(30, 30).ToPng());
  for (const char* face : {"❤", "🤷", "👍"})
    Content::AddBuiltIn(std::string("sprites/emoji_") + face,
                        SpriteData{.picture = "Faces", .width = 30, .height = 30}.Encode());
  auto* field = Box("field", {0, 0, 400, 100}).GetNode().Add<InputField>();
  field->Focus();
  // The heart brings a variation selector, the shrug a joiner, a male sign and a selector, the
  // thumb a skin tone. These go and the face before them stays.
  Input::Feed({.kind = Kind::Text, .text = "I ❤️ it 🤷‍♂️👍🏽 क्‍ष"}), Frame();
  EXPECT_EQ(*field->text, "I ❤ it 🤷👍 क्‍ष") << "in Hindi the joiner is part of a word";
}

// As a phone's keyboard does: it knows what it has written since it last started, and tells how that changes.
struct PhonesKeyboard {
  PhonesKeyboard() {
    s_written.clear();
    InputField::ForgetTyped = [] { s_written.clear(); };
  }
  ~PhonesKeyboard() {
    InputField::ForgetTyped = [] {};
  }
  static void Write(const std::u32string& text) { Change(s_written + text); }
  // Does nothing unless the remembered text ends with last, so after ForgetTyped no word is
  // corrected.
  static void Correct(const std::u32string& last, const std::u32string& better) {
    if (s_written.ends_with(last)) Change(s_written.substr(0, s_written.size() - last.size()) + better);
  }
  // Counts code points, and at least that many must have been written. With nothing remembered the
  // number doesn't matter and one plain Backspace goes out.
  static void Erase(size_t letters) {  // one that is seen may be several
    if (!s_written.empty()) return Change(s_written.substr(0, s_written.size() - letters));
    Input::Feed({.kind = WindowEvent::Kind::KeyDown, .key = Key::Backspace}), ControlsTest::Frame();
  }

 private:
  // Keeps the beginning both texts share, erases the rest and types what is new. From "Hi teh cat"
  // to "Hi the cat" four letters stay, six Backspaces go out and "he cat" is typed.
  static void Change(const std::u32string& to) {
    const size_t same = size_t(std::ranges::mismatch(s_written, to).in1 - s_written.begin());
    for (size_t i = same; i < s_written.size(); ++i)
      Input::Feed({.kind = WindowEvent::Kind::KeyDown, .key = Key::Backspace});
    std::string more;
    for (size_t i = same; i < to.size(); ++i) AddLetter(to[i], more);
    // Set before the Frame, as the field may call ForgetTyped while it takes in the events. Set
    // afterwards, it would bring back what was to be forgotten.
    s_written = to;
    if (!more.empty()) Input::Feed({.kind = WindowEvent::Kind::Text, .text = more});
    ControlsTest::Frame();
  }
  static inline std::u32string s_written;
};

TEST_F(ControlsTest, APhonesKeyboardCorrectsAndErasesWhatIsSeen) {
  Content::AddBuiltIn("pictures/Faces", Picture(30, 30).ToPng());
  Content::AddBuiltIn("sprites/emoji_❤", SpriteData{.picture = "Faces", .width = 30, .height = 30}.Encode());
  Node& node = Box("field", {0, 0, 400, 100}).GetNode();
  auto* field = node.Add<InputField>();
  field->label = Node::Create("label", &node)->Add<TextGraphic>();
  PhonesKeyboard keyboard;
  field->Focus();
  keyboard.Write(U"Hi ");
  keyboard.Write(U"❤️");
  EXPECT_EQ(*field->text, "Hi ❤");
  // The heart was written as two code points, so two Backspaces come for the one letter seen. The
  // second must not take the blank before it.
  keyboard.Erase(2);
  EXPECT_EQ(*field->text, "Hi ");
  keyboard.Write(U"teh cat");
  Input::Feed({.kind = Kind::KeyDown, .key = Key::Home}), Frame();
  keyboard.Correct(U"teh cat", U"the cat");
  EXPECT_EQ(*field->text, "Hi teh cat") << "it doesn't know where the cursor is now";

  field->text = "";  // sent
  keyboard.Write(U"Ok");
  keyboard.Erase(1);
  EXPECT_EQ(*field->text, "O");
  field->characterLimit = 3;
  // Beside the O there is room for the h and the blank. The next erase takes that blank, the last
  // letter seen, and not one of those turned away.
  keyboard.Write(U"h no");
  EXPECT_EQ(*field->text, "Oh ");
  keyboard.Erase(1);
  EXPECT_EQ(*field->text, "Oh") << "of what had no room he sees nothing";
}

// The phone's keyboard moves the picture: it goes after the tap, and leaves what it hasn't settled.
TEST_F(ControlsTest, ALineIsLeftOnceTheTapOnAButtonIsTold) {
  // Looks at the field in the middle of the click: the letter still being composed must be in the
  // text by then and the focus not yet gone, or the note is added.
  struct Send {
    InputField& field;
    std::string sent;
    void Take() { sent = *field.text + (field.IsFocused() ? "" : ", too late"); }
  };
  auto* field = Box("field", {0, 0, 400, 100}).GetNode().Add<InputField>();
  auto* button = Box("button", {500, 0, 100, 100}).GetNode().Add<Button>();
  Send send{*field, {}};
  button->Clicked.Add(On<&Send::Take>(&send));
  field->Focus();
  Input::Feed({.kind = Kind::Composition, .text = "か"});
  Frame();
  Tap({550, 50});
  EXPECT_EQ(send.sent, "か");
  EXPECT_FALSE(field->IsFocused());

  field->Focus();
  Touch({550, 50}), Move({550, 800}), Lift({550, 800}), Frame();
  EXPECT_FALSE(field->IsFocused()) << "a swipe that begins there leaves the line as well";
}

TEST_F(ControlsTest, TheCursorStaysBehindWhatIsLeftBeforeIt) {
  struct NoNumbers {
    InputField& field;
    void Filter(const std::string& typed) {
      std::string kept = typed;
      // Going byte by byte is enough, as in UTF-8 no byte of a longer letter looks like a digit.
      std::erase_if(kept, [](char c) { return c >= '0' && c <= '9'; });
      if (kept != typed) field.text = kept;
    }
  };
  auto* field = Box("field", {0, 0, 400, 100}).GetNode().Add<InputField>();
  field->text = "Анна";
  NoNumbers rules{*field};
  field->Changed.Add(On<&NoNumbers::Filter>(&rules));
  const auto type = [](const char* text) { Input::Feed({.kind = Kind::Text, .text = text}), Frame(); };
  field->Focus();
  // The cursor goes to the middle, Ан|на. Once the 7 before it is filtered out it must stand
  // behind the ы, where the ю then goes. Kept at its old 7 bytes, it would fall inside the next н.
  for (int i = 0; i < 2; ++i) Input::Feed({.kind = Kind::KeyDown, .key = Key::Left}), Frame();
  type("ы7");
  type("ю");
  EXPECT_EQ(*field->text, "Аныюна");
}

TEST_F(ControlsTest, ALineThatIsTooLongMovesSoThatTheCursorIsSeen) {
  Node& node = Box("field", {0, 0, 200, 60}).GetNode();
  auto* field = node.Add<InputField>();
  field->label = Node::Create("label", &node)->Add<TextGraphic>();
  field->label->wrap = false;
  field->label->align = TextAlign::Left;
  RectTransform& line = field->label->Rectangle();
  line.SetSize({200, 60});
  // The cursor's place from the middle of the field: the line's shift plus the place of the
  // label's first child. The field is 200 wide, so its edges are at -100 and 100.
  const auto cursor = [&] {
    return line.GetAnchoredPosition().x + line.GetNode().Child(0)->LocalPosition().x;
  };
  Tap({100, 30});
  Input::Feed({.kind = Kind::Text, .text = "short"}), Frame();
  EXPECT_EQ(line.GetAnchoredPosition().x, 0);
  Input::Feed({.kind = Kind::Text, .text = " and then much longer than the field is wide"}), Frame();
  EXPECT_NEAR(cursor(), 100, 2) << "at the right edge";
  Input::Feed({.kind = Kind::KeyDown, .key = Key::Home}), Frame();
  EXPECT_NEAR(cursor(), -100, 2);
  Input::Feed({.kind = Kind::KeyDown, .key = Key::End}), Frame();
  Tap({900, 900});
  EXPECT_EQ(line.GetAnchoredPosition().x, 0) << "its beginning";
}

TEST_F(ControlsTest, ALetterMovesUpSoThatTheLineBeingWrittenIsSeen) {
  Node& node = Box("field", {0, 0, 200, 100}).GetNode();
  auto* field = node.Add<InputField>();
  field->multiLine = true;
  field->label = Node::Create("label", &node)->Add<TextGraphic>();
  field->label->fontSize = 32;  // 40 a line
  field->label->verticalAlign = TextVerticalAlign::Top;
  RectTransform& letter = field->label->Rectangle();
  letter.SetSize({200, 100});
  const auto up = [&] { return letter.GetAnchoredPosition().y; };
  field->Focus();
  // Two lines take 80 of the 100 there are, so nothing moves. Six take 240, and showing the last
  // of them shifts the text up by 140.
  Input::Feed({.kind = Kind::Text, .text = "a\nb"}), Frame();
  EXPECT_EQ(up(), 0);
  Input::Feed({.kind = Kind::Text, .text = "\nc\nd\ne\nf"}), Frame();
  EXPECT_NEAR(up(), 6 * 40 - 100, 0.1f);
  EXPECT_LT(field->label->DrawnRect().y, 50 - 6 * 40) << "or it isn't painted where it stands now";
  // Six letters and five line breaks make 11 steps to the beginning; the other 9 find the cursor
  // there already.
  for (int i = 0; i < 20; ++i)
    Input::Feed({.kind = Kind::KeyDown, .key = Key::Left, .repeated = true}), Frame();
  EXPECT_NEAR(up(), 0, 0.1f);
  Input::Feed({.kind = Kind::KeyDown, .key = Key::End}), Frame();
  Tap({900, 900});
  EXPECT_EQ(up(), 0);
}

}  // namespace
