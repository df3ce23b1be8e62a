/*
 * Pushes SDL's own events into its queue, lets the window pump them and checks what the window
 * tells its listeners. The fixture opens an offscreen window of 200 × 100 and notes what it hears.
 * Most tests send one event at a time and look at what that pump brought; those about typing queue
 * several together, since their order and neighbours decide the outcome.
 */
#include <gtest/gtest.h>
#include <SDL.h>

#include "engine/loop/Loop.h"
#include "engine/window/Window.h"

namespace {

using namespace engine;
using Kind = WindowEvent::Kind;

struct WindowTest : testing::Test {
  void SetUp() override {
    Loop::Reset();
    Window::Open({.width = 200, .height = 100, .offscreen = true});
    // Pumped before listening, so that what opening the window brings isn't noted.
    Window::Pump();
    Window::Events().Add(On<&WindowTest::Note>(this));
  }
  void TearDown() override {
    // The handler points to this fixture, which is gone after the test.
    Window::Events().Remove(On<&WindowTest::Note>(this));
    Window::Close();
    Loop::Reset();
  }
  void Note(const WindowEvent& event) { m_events.push_back(event); }
  // Forgets what was noted before, so the result is what this one pump brought, including anything
  // that was still waiting.
  std::vector<WindowEvent> After(SDL_Event event) {
    m_events.clear();
    SDL_PushEvent(&event);
    Window::Pump();
    return m_events;
  }
  // SDL gives a finger's place as a share of the window, from 0 to 1, counted from the upper left
  // corner.
  static SDL_Event Finger(uint32_t type, SDL_FingerID id, float x, float y) {
    SDL_Event event{};
    event.type = type;
    event.tfinger.fingerId = id;
    event.tfinger.x = x, event.tfinger.y = y;
    return event;
  }
  std::vector<WindowEvent> m_events;
};

TEST_F(WindowTest, PointsAreCountedFromTheLowerLeftCorner) {
  SDL_Event press{};
  press.type = SDL_MOUSEBUTTONDOWN;
  press.button.button = SDL_BUTTON_RIGHT;
  press.button.x = 30, press.button.y = 10;
  const auto events = After(press);
  ASSERT_EQ(events.size(), 1u);
  EXPECT_EQ(events[0].kind, Kind::PointerDown);
  // 10 from the top of a window 100 high is 90 from the bottom.
  EXPECT_EQ(events[0].position, (Vec2{30, 90}));
  EXPECT_EQ(events[0].pointer, WindowEvent::Mouse);
  EXPECT_EQ(events[0].button, 1);
}

TEST_F(WindowTest, FingersKeepTheirNumbersAndGetFreeOnes) {
  // SDL's ids can be any number; here they become the lowest free one. 77 gets 0 and 99 gets 1,
  // and when 77 is lifted, 55 takes over the 0 while 99 keeps its 1.
  EXPECT_EQ(After(Finger(SDL_FINGERDOWN, 77, 0.5f, 0.25f)).at(0).position, (Vec2{100, 75}));
  EXPECT_EQ(After(Finger(SDL_FINGERDOWN, 99, 0, 0)).at(0).pointer, 1);
  EXPECT_EQ(After(Finger(SDL_FINGERUP, 77, 0, 0)).at(0).pointer, 0);
  EXPECT_EQ(After(Finger(SDL_FINGERMOTION, 99, 0, 0)).at(0).pointer, 1);
  EXPECT_EQ(After(Finger(SDL_FINGERDOWN, 55, 0, 0)).at(0).pointer, 0);
  EXPECT_TRUE(After(Finger(SDL_FINGERUP, 77, 0, 0)).empty()) << "it was lifted already";
}

TEST_F(WindowTest, GoingIntoTheBackgroundEndsTouchesAndTellsTheLoopOnce) {
  struct Listener {
    std::vector<bool> heard;
    void Pause(bool paused) { heard.push_back(paused); }
  } listener;
  Loop::PauseChanged().Add(On<&Listener::Pause>(&listener));
  After(Finger(SDL_FINGERDOWN, 5, 0, 0));
  // The touch is cancelled before the pause is told, so nothing stays pressed while the game
  // rests. A second such event changes nothing, and the loop hears one true and one false.
  const auto events = After({SDL_APP_WILLENTERBACKGROUND});
  ASSERT_EQ(events.size(), 2u);
  EXPECT_EQ(events[0].kind, Kind::PointerCancel);
  EXPECT_EQ(events[1].kind, Kind::Pause);
  After({SDL_APP_WILLENTERBACKGROUND});
  After({SDL_APP_DIDENTERFOREGROUND});
  EXPECT_EQ(listener.heard, (std::vector<bool>{true, false}));
}

// The phone's layer speaks first; the library tells of the same finger as if it had been lifted.
TEST_F(WindowTest, ASwipeBackIsNoTap) {
  After(Finger(SDL_FINGERDOWN, 5, 0, 0));
  Window::CancelFingers();
  // What was noted is cleared first, so the cancel is told in this pump, and the lift that follows
  // adds no event of its own.
  const auto events = After(Finger(SDL_FINGERUP, 5, 0, 0));
  ASSERT_EQ(events.size(), 1u);
  EXPECT_EQ(events[0].kind, Kind::PointerCancel);
}

TEST_F(WindowTest, KeysAndClosingReachTheGame) {
  SDL_Event key{SDL_KEYDOWN};
  key.key.keysym.sym = SDLK_AC_BACK;
  EXPECT_EQ(After(key).at(0).key, Key::Back);
  key.key.keysym.sym = SDLK_F5;
  EXPECT_EQ(After(key).at(0).key, Key::F5);
  EXPECT_FALSE(Loop::IsQuitting());
  After({SDL_QUIT});
  EXPECT_TRUE(Loop::IsQuitting());
}

TEST_F(WindowTest, WhileAFieldIsWrittenInLettersComeAsTextAlone) {
  SDL_Event key{SDL_KEYDOWN};
  const auto isHeard = [&](SDL_Keycode code, int held = KMOD_NONE) {
    // Besides the key itself, what is held with it decides whether a key counts as writing.
    key.key.keysym.sym = code, key.key.keysym.mod = uint16_t(held);
    return !After(key).empty();
  };
  EXPECT_TRUE(isHeard(SDLK_a));
  Window::StartTextInput({});
  for (SDL_Keycode code : {SDLK_a, SDLK_9, SDLK_PERIOD, SDLK_SPACE, SDLK_LSHIFT}) EXPECT_FALSE(isHeard(code));
  EXPECT_TRUE(isHeard(SDLK_BACKSPACE));
  EXPECT_TRUE(isHeard(SDLK_v, KMOD_CTRL)) << "it pastes";
  key.type = SDL_KEYUP;
  EXPECT_TRUE(isHeard(SDLK_a)) << "it may have been pressed before";
  Window::StopTextInput();
}

// The events of a phone for "Hello\nyou", and for its own Enter.
TEST_F(WindowTest, ALineBreakOfAPastedTextIsNoEnter) {
  const auto press = [](SDL_Keycode code) {
    // Both halves are just queued, so a test can put keys and texts side by side in one pump.
    for (const uint32_t type : {SDL_KEYDOWN, SDL_KEYUP}) {
      SDL_Event key{type};
      key.key.keysym.sym = code;
      SDL_PushEvent(&key);
    }
  };
  const auto text = [](const char* letters) {
    SDL_Event event{SDL_TEXTINPUT};
    SDL_strlcpy(event.text.text, letters, sizeof event.text.text);
    SDL_PushEvent(&event);
  };
  const auto heard = [this] {
    m_events.clear();
    Window::Pump();
    Window::Pump();  // Enter waits to see whether a text has it
    std::string all;
    for (const WindowEvent& event : m_events) {
      if (event.kind == Kind::Text) all += "'" + event.text + "'";
      // Keys other than Enter are written as Backspace, so a letter's key that slipped through
      // would show as well.
      if (event.kind == Kind::KeyDown) all += event.key == Key::Enter ? " Enter " : " Backspace ";
    }
    return all;
  };
  Window::StartTextInput({});
  // The Enter between the letters belongs to the line break in the text and is dropped, and the
  // two texts arrive as one.
  press(SDLK_o), press(SDLK_RETURN), press(SDLK_y), text("Hello, "), text("Zoë\nyou");
  EXPECT_EQ(heard(), "'Hello, Zoë\nyou'");
  // A line break alone is the phone's own Enter: the key is told and the text is not.
  press(SDLK_RETURN), text("\n");
  EXPECT_EQ(heard(), " Enter ");
  text("Yes"), press(SDLK_RETURN);
  EXPECT_EQ(heard(), "'Yes' Enter ");
  // Texts with a key between them stay apart and in order, or the wrong letters would be deleted.
  text("teh"), press(SDLK_BACKSPACE), press(SDLK_BACKSPACE), text("he");
  EXPECT_EQ(heard(), "'teh' Backspace  Backspace 'he'");
  Window::StopTextInput();
  press(SDLK_RETURN);
  // One pump is enough here: the last event noted before was a text, so the release at the end is
  // new.
  Window::Pump();
  EXPECT_EQ(m_events.back().kind, Kind::KeyUp) << "for a button it doesn't wait";
}

// Else a name is sent without its last letter.
TEST_F(WindowTest, WhatWasTypedComesBeforeWhatFollowed) {
  Window::StartTextInput({});
  SDL_Event letter{SDL_TEXTINPUT}, enter{SDL_KEYDOWN};
  letter.text.text[0] = 'a';
  enter.key.keysym.sym = SDLK_RETURN;
  SDL_PushEvent(&letter), SDL_PushEvent(&enter);
  // The finger comes in the same pump, so the Enter can't be held back for the next one: it must
  // be told before the touch.
  const auto events = After(Finger(SDL_FINGERDOWN, 5, 0, 0));
  // Ended before the assertion, which leaves the test when it fails.
  Window::StopTextInput();
  ASSERT_EQ(events.size(), 3u);
  EXPECT_EQ(events[0].kind, Kind::Text);
  EXPECT_EQ(events[1].key, Key::Enter);
  EXPECT_EQ(events[2].kind, Kind::PointerDown);
}

TEST_F(WindowTest, CanBeResizedWithoutBeingShown) {
  m_events.clear();
  // The new size and its event are there at once, without a pump.
  Window::SetSize({320, 480});
  EXPECT_EQ(Window::Size(), (Vec2{320, 480}));
  ASSERT_EQ(m_events.size(), 1u);
  EXPECT_EQ(m_events[0].kind, Kind::Resize);
}

}  // namespace
