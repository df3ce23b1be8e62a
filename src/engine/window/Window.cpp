#include "engine/window/Window.h"

#include <SDL.h>

#include <algorithm>
#include <array>
#include <stdexcept>

#include "engine/base/Log.h"
#include "engine/draw/Drawing.h"
#include "engine/draw/Gpu.h"
#include "engine/loop/Loop.h"
#include "engine/loop/Task.h"
#include "engine/loop/Time.h"

namespace engine {
namespace {

constexpr Vec2 kPage{1080, 1920};
constexpr int kFingers = 10;

struct WindowState {
  bool isStarted = false;  // SDL's part for windows
  SDL_Window* window = nullptr;
  SDL_GLContext context = nullptr;
  Window::Options options;
  Vec2 page = kPage;  // when there is no window
  Rect safeArea;      // empty: all of it
  std::array<SDL_FingerID, kFingers> fingers{};
  std::array<bool, kFingers> isDown{};
  std::string typed;                  // letters that are still to be sent
  std::vector<WindowEvent> breaking;  // Enter, until it is known whether it is a line break of theirs
  bool isPaused = false;
  double presented = 0;  // when the last picture was shown
};
WindowState s_window;

// ---------------------------------------------------------------- keys

Key FromSdl(SDL_Keycode code) {
  auto offset = [code](SDL_Keycode first, Key key) { return Key(int(key) + int(code - first)); };
  if (code >= SDLK_a && code <= SDLK_z) return offset(SDLK_a, Key::A);
  if (code >= SDLK_0 && code <= SDLK_9) return offset(SDLK_0, Key::Digit0);
  if (code >= SDLK_F1 && code <= SDLK_F12) return offset(SDLK_F1, Key::F1);
  switch (code) {
    case SDLK_AC_BACK:
    case SDLK_ESCAPE:
      return Key::Back;
    case SDLK_RETURN:
    case SDLK_KP_ENTER:
      return Key::Enter;
    case SDLK_TAB:
      return Key::Tab;
    case SDLK_SPACE:
      return Key::Space;
    case SDLK_BACKSPACE:
      return Key::Backspace;
    case SDLK_DELETE:
      return Key::Delete;
    case SDLK_INSERT:
      return Key::Insert;
    case SDLK_HOME:
      return Key::Home;
    case SDLK_END:
      return Key::End;
    case SDLK_PAGEUP:
      return Key::PageUp;
    case SDLK_PAGEDOWN:
      return Key::PageDown;
    case SDLK_LEFT:
      return Key::Left;
    case SDLK_RIGHT:
      return Key::Right;
    case SDLK_UP:
      return Key::Up;
    case SDLK_DOWN:
      return Key::Down;
    case SDLK_LSHIFT:
    case SDLK_RSHIFT:
      return Key::Shift;
    case SDLK_LCTRL:
    case SDLK_RCTRL:
      return Key::Control;
    case SDLK_LALT:
    case SDLK_RALT:
      return Key::Alt;
    case SDLK_MINUS:
      return Key::Minus;
    case SDLK_EQUALS:
      return Key::Equals;
    case SDLK_COMMA:
      return Key::Comma;
    case SDLK_PERIOD:
      return Key::Period;
    case SDLK_SLASH:
      return Key::Slash;
    default:
      return Key::None;
  }
}

// ---------------------------------------------------------------- notices

void Send(WindowEvent event) { Window::Events().Notify("window event", std::move(event)); }

void SendText(WindowEvent::Kind kind, std::string text) {
  WindowEvent event{kind};
  event.text = std::move(text);
  Send(std::move(event));
}

WindowEvent SwitchEvent(WindowEvent::Kind kind, bool on) {
  WindowEvent event{kind};
  event.on = on;
  return event;
}

// The window counts its own units from the top; the game counts pixels from the bottom.
Vec2 ToPixels(float x, float y) {
  int width = 1, height = 1;
  SDL_GetWindowSize(s_window.window, &width, &height);
  const Vec2 size = Window::Size();
  return {x * size.x / float(std::max(width, 1)), size.y - y * size.y / float(std::max(height, 1))};
}

void SendMouse(WindowEvent::Kind kind, int x, int y, int button) {
  WindowEvent event{kind, ToPixels(float(x), float(y))};
  event.button = button == SDL_BUTTON_RIGHT ? 1 : button == SDL_BUTTON_MIDDLE ? 2 : 0;
  Send(std::move(event));
}

void SendFinger(WindowEvent::Kind kind, const SDL_TouchFingerEvent& touch) {
  int finger = 0;
  while (finger < kFingers &&
         !(s_window.isDown[size_t(finger)] && s_window.fingers[size_t(finger)] == touch.fingerId))
    ++finger;
  if (finger == kFingers) {
    if (kind != WindowEvent::Kind::PointerDown) return;
    finger = int(std::find(s_window.isDown.begin(), s_window.isDown.end(), false) - s_window.isDown.begin());
    if (finger == kFingers) return;
    s_window.fingers[size_t(finger)] = touch.fingerId;
  }
  s_window.isDown[size_t(finger)] = kind != WindowEvent::Kind::PointerUp;
  const Vec2 size = Window::Size();
  WindowEvent event{kind, {touch.x * size.x, (1 - touch.y) * size.y}};
  event.pointer = finger;
  Send(std::move(event));
}

void EndFingers() {
  for (int finger = 0; finger < kFingers; ++finger) {
    if (!std::exchange(s_window.isDown[size_t(finger)], false)) continue;
    WindowEvent event{WindowEvent::Kind::PointerCancel};
    event.pointer = finger;
    Send(std::move(event));
  }
}

bool Writes(Key key) {
  return key == Key::Space || key == Key::Shift || (key >= Key::A && key <= Key::Slash);
}

void SendBreaking() {
  for (WindowEvent& event : std::exchange(s_window.breaking, {})) Send(std::move(event));
}

// A long text comes in several pieces. For one that is pasted, a phone presses Enter at each line break before it sends
// the text; it may also send a line break for Enter.
void SendTyped() {
  std::string typed = std::exchange(s_window.typed, {});
  if (typed.empty()) return;
  const bool isEnter = typed == "\n";
  if (!isEnter && typed.find('\n') != std::string::npos) s_window.breaking.clear();
  SendBreaking();
  if (!isEnter) SendText(WindowEvent::Kind::Text, std::move(typed));
}

// Whoever taps has finished writing: a text with line breaks comes in one go.
void EndTyping() {
  SendTyped();
  SendBreaking();
}

// What keys write comes as text, too, and a field takes it from there. For a text that is pasted, a phone also presses a
// key for each letter, and every press would keep the taps behind it waiting for a frame.
void SendKey(const SDL_KeyboardEvent& pressed) {
  WindowEvent event{pressed.type == SDL_KEYDOWN ? WindowEvent::Kind::KeyDown : WindowEvent::Kind::KeyUp};
  event.key = FromSdl(pressed.keysym.sym);
  event.repeated = pressed.repeat != 0;
  event.shift = pressed.keysym.mod & KMOD_SHIFT;
  event.control = pressed.keysym.mod & (KMOD_CTRL | KMOD_GUI);
  event.alt = pressed.keysym.mod & KMOD_ALT;
  const bool comesAsText = pressed.type == SDL_KEYDOWN && SDL_IsTextInputActive() && !event.control;
  if (event.key == Key::None || (comesAsText && Writes(event.key))) return;
  SendTyped();
  const bool isBreaking = event.key == Key::Enter && (comesAsText || !s_window.breaking.empty());
  isBreaking ? s_window.breaking.push_back(std::move(event)) : Send(std::move(event));
}

void SetPaused(bool paused) {
  if (std::exchange(s_window.isPaused, paused) == paused) return;
  if (paused) EndFingers();
  if (!paused) Drawing::DrawAnew();  // a phone has thrown the picture away meanwhile
  Send(SwitchEvent(WindowEvent::Kind::Pause, paused));
  Loop::PauseChanged().Notify("pause", paused);
}

void HandleWindow(const SDL_WindowEvent& change) {
  switch (change.event) {
    case SDL_WINDOWEVENT_EXPOSED:
      return Drawing::DrawAnew();
    case SDL_WINDOWEVENT_SIZE_CHANGED:
      return Send({WindowEvent::Kind::Resize});
    case SDL_WINDOWEVENT_MINIMIZED:
      return SetPaused(true);
    case SDL_WINDOWEVENT_RESTORED:
      return SetPaused(false);
    case SDL_WINDOWEVENT_FOCUS_GAINED:
    case SDL_WINDOWEVENT_FOCUS_LOST: {
      const bool focused = change.event == SDL_WINDOWEVENT_FOCUS_GAINED;
      Send(SwitchEvent(WindowEvent::Kind::Focus, focused));
      return Loop::FocusChanged().Notify("focus", focused);
    }
    default:
      return;
  }
}

void Handle(const SDL_Event& event) {
  using Kind = WindowEvent::Kind;
  switch (event.type) {
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
      if (event.button.which == SDL_TOUCH_MOUSEID) return;  // fingers tell by themselves
      EndTyping();
      return SendMouse(event.type == SDL_MOUSEBUTTONDOWN ? Kind::PointerDown : Kind::PointerUp,
                       event.button.x, event.button.y, event.button.button);
    case SDL_MOUSEMOTION:
      if (event.motion.which != SDL_TOUCH_MOUSEID)
        SendMouse(Kind::PointerMove, event.motion.x, event.motion.y, 0);
      return;
    case SDL_MOUSEWHEEL: {
      int x, y;
      SDL_GetMouseState(&x, &y);
      return Send({Kind::Wheel, ToPixels(float(x), float(y)), {event.wheel.preciseX, event.wheel.preciseY}});
    }
    case SDL_FINGERDOWN:
      EndTyping();
      return SendFinger(Kind::PointerDown, event.tfinger);
    case SDL_FINGERMOTION:
      return SendFinger(Kind::PointerMove, event.tfinger);
    case SDL_FINGERUP:
      EndTyping();
      return SendFinger(Kind::PointerUp, event.tfinger);
    case SDL_KEYDOWN:
    case SDL_KEYUP:
      return SendKey(event.key);
    case SDL_TEXTINPUT:
      s_window.typed += event.text.text;
      return;
    case SDL_TEXTEDITING:
      SendTyped();
      return SendText(Kind::Composition, event.edit.text);
    case SDL_TEXTEDITING_EXT:
      SendTyped();
      SendText(Kind::Composition, event.editExt.text);
      return SDL_free(event.editExt.text);
    case SDL_WINDOWEVENT:
      return HandleWindow(event.window);
    case SDL_APP_WILLENTERBACKGROUND:
      return SetPaused(true);
    case SDL_APP_DIDENTERFOREGROUND:
      return SetPaused(false);
    case SDL_RENDER_DEVICE_RESET:  // the phone has thrown away all that lay on the chip, and made a new context
      s_window.context = SDL_GL_GetCurrentContext();
      FinishPool();  // who reads a sheet there asks what the chip can read
      Gpu::Stop();
      Gpu::Start();
      return Drawing::DrawAnew();
    case SDL_USEREVENT:  // see CancelFingers; it stands before what the library makes of the same gesture
      return EndFingers();
    case SDL_APP_LOWMEMORY:
      return Send({Kind::LowMemory});
    case SDL_QUIT:
      Send({Kind::Quit});
      return Loop::Quit();
    default:
      return;
  }
}

// ---------------------------------------------------------------- pictures a second

// How long a picture stays: whole beats of the screen. Any other time would be one beat and two by turns.
struct Pace {
  int beats;
  double seconds;
};
Pace FindPace() {
  SDL_DisplayMode screen{};
  const int display = std::max(SDL_GetWindowDisplayIndex(s_window.window), 0);
  const bool isKnown = SDL_GetCurrentDisplayMode(display, &screen) == 0 && screen.refresh_rate > 0;
  const int wanted = s_window.options.frameRate;
  if (!isKnown) return {1, 1.0 / wanted};
  const int beats = std::max((screen.refresh_rate + 1) / wanted, 1);  // some call 60 what is a little less
  return {beats, double(beats) / screen.refresh_rate};
}

void WaitUntil(double time) {
  const double wait = time - Time::Real();
  if (wait > 0) SDL_Delay(uint32_t(wait * 1000));
}

// ---------------------------------------------------------------- opening

[[noreturn]] void Fail(const char* what) {
  throw std::runtime_error(std::string(what) + ": " + SDL_GetError());
}

// Upright, as a phone is held, and as large as fits beside the desktop's own bars.
Vec2 LargestPage() {
  SDL_Rect screen;
  if (SDL_GetDisplayUsableBounds(0, &screen) != 0) return kPage;
  const float scale = std::min({float(screen.w) / kPage.x, (float(screen.h) - 40) / kPage.y, 1.0f});
  return kPage * scale;
}

SDL_Window* CreateWindow(Vec2 size) {
#ifdef __ANDROID__
  constexpr uint32_t kShown = SDL_WINDOW_FULLSCREEN;  // without the phone's clock and keys
#else
  constexpr uint32_t kShown = SDL_WINDOW_RESIZABLE;
#endif
  const uint32_t flags =
      SDL_WINDOW_OPENGL | SDL_WINDOW_ALLOW_HIGHDPI | (s_window.options.offscreen ? 0 : kShown);
  SDL_Window* window = SDL_CreateWindow(s_window.options.title.c_str(), SDL_WINDOWPOS_CENTERED,
                                        SDL_WINDOWPOS_CENTERED, int(size.x), int(size.y), flags);
  if (!window) Fail("no window");
  return window;
}

}  // namespace

void Window::Open(const Options& options) {
  Close();
  s_window.options = options;
  SDL_SetHint(SDL_HINT_VIDEODRIVER, options.offscreen ? "offscreen" : nullptr);
  SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
  SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");  // else a long text is cut
  SDL_SetHint(SDL_HINT_ANDROID_TRAP_BACK_BUTTON, "1");
  SDL_SetHint(SDL_HINT_ORIENTATIONS, "Portrait PortraitUpsideDown");
  if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) Fail("no screen");
  s_window.isStarted = true;
  if (!options.offscreen) SDL_InitSubSystem(SDL_INIT_GAMECONTROLLER);  // the game goes on without
  try {
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_ALPHA_SIZE, 8);
    SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 8);
    Vec2 size{float(options.width), float(options.height)};
    if (size.x < 1 || size.y < 1) size = options.offscreen ? kPage : LargestPage();
    s_window.window = CreateWindow(size);
    s_window.context = SDL_GL_CreateContext(s_window.window);
    if (!s_window.context) Fail("OpenGL ES 3 is not there");
    SDL_GL_SetSwapInterval(options.offscreen ? 0 : 1);
    SDL_StopTextInput();
    Gpu::Start();
  } catch (...) {
    Close();
    throw;
  }
}

void Window::Close() {
  if (!s_window.isStarted) return;
  Gpu::Stop();
  if (s_window.context) SDL_GL_DeleteContext(s_window.context);
  if (s_window.window) SDL_DestroyWindow(s_window.window);
  if (SDL_WasInit(SDL_INIT_GAMECONTROLLER)) SDL_QuitSubSystem(SDL_INIT_GAMECONTROLLER);
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
  s_window = WindowState();
}

bool Window::IsOpen() { return s_window.window != nullptr; }

void Window::Pump() {
  SDL_Event event;
  const bool hasWaited = !s_window.breaking.empty();
  while (s_window.window && SDL_PollEvent(&event)) Handle(event);
  SendTyped();
  if (hasWaited) SendBreaking();
}

void Window::CancelFingers() {
  SDL_Event event{};
  event.type = SDL_USEREVENT;
  SDL_PushEvent(&event);
}

HandlerList<WindowEvent>& Window::Events() {
  static auto& events = *new HandlerList<WindowEvent>;
  return events;
}

void Window::Present(bool isNew) {
  if (!s_window.window) return;
  // Nobody sees it, and to swap would wait for this frame. But no more than one may be on its way.
  if (s_window.options.offscreen) return Gpu::Get().WaitForLastFrame();
  const Pace pace = FindPace();
  if (pace.beats > 1) {
    // The screen doesn't make us wait: on from the last picture, so that each stays as long.
    const double due = s_window.presented + pace.seconds;
    WaitUntil(due);
    if (isNew) SDL_GL_SwapWindow(s_window.window);
    const bool isLate = Time::Real() > due + pace.seconds / 2;
    s_window.presented = isLate ? Time::Real() : due;
  } else {
    // A little early, so that the screen sets the pace. Some don't make us wait at all.
    if (isNew) SDL_GL_SwapWindow(s_window.window);
    WaitUntil(s_window.presented + pace.seconds - 0.002);
    s_window.presented = Time::Real();
  }
}

void Window::SetFrameRate(int perSecond) { s_window.options.frameRate = std::max(perSecond, 1); }

Vec2 Window::Size() {
  if (!s_window.window) return s_window.page;
  int width = 0, height = 0;
  SDL_GL_GetDrawableSize(s_window.window, &width, &height);
  return {float(width), float(height)};
}

void Window::SetSize(Vec2 size) {
  if (size == Size() || size.x < 1 || size.y < 1) return;
  if (!s_window.window) {
    s_window.page = size;
  } else if (s_window.options.offscreen) {
    // What isn't shown can't be resized, but another one can take its place.
    SDL_Window* before = std::exchange(s_window.window, CreateWindow(size));
    if (SDL_GL_MakeCurrent(s_window.window, s_window.context) != 0) Fail("the window can't be resized");
    SDL_DestroyWindow(before);
  } else {
    SDL_SetWindowSize(s_window.window, int(size.x), int(size.y));
  }
  if (!s_window.window || s_window.options.offscreen)
    Send({WindowEvent::Kind::Resize});  // others hear it from the system
}

Rect Window::SafeArea() {
  const Vec2 size = Size();
  return s_window.safeArea.width > 0 ? s_window.safeArea : Rect{0, 0, size.x, size.y};
}

void Window::SetSafeArea(const Rect& area) {
  s_window.safeArea = area;
  Send({WindowEvent::Kind::Resize});
}

void Window::StartTextInput(const Rect& field) {
  if (!s_window.window) return;
  const Vec2 size = Size();
  int width = 0, height = 0;
  SDL_GetWindowSize(s_window.window, &width, &height);
  const float scale = float(width) / std::max(size.x, 1.0f);
  const SDL_Rect place{int(field.x * scale), int((size.y - field.Top()) * scale), int(field.width * scale),
                       int(field.height * scale)};
  SDL_SetTextInputRect(&place);
  SDL_StartTextInput();
}

void Window::StopTextInput() {
  if (s_window.window) SDL_StopTextInput();
}

std::string Window::Clipboard() {
  if (!s_window.window) return {};
  std::unique_ptr<char, void (*)(void*)> text(SDL_GetClipboardText(), SDL_free);
  return text ? text.get() : "";
}

void Window::SetClipboard(const std::string& text) {
  if (s_window.window) SDL_SetClipboardText(text.c_str());
}

void Window::SetKeepAwake(bool awake) {
  if (!s_window.window) return;
  awake ? SDL_DisableScreenSaver() : SDL_EnableScreenSaver();
}

void Window::ShowMessage(const char* title, const char* text) {
  SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, title, text, nullptr);
}

}  // namespace engine
