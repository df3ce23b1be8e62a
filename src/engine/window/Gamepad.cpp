/*
 * Reads a game controller through SDL and makes it rumble. All methods get the device from
 * FirstController, which keeps one open between calls and looks for another once it is unplugged.
 * Without one, Read gives an empty sample and Rumble does nothing.
 */
#include "engine/window/Gamepad.h"

#include <SDL.h>

#include <algorithm>

#include "engine/window/Window.h"

namespace engine {
namespace {

// Opened when it is first seen; closed when it has gone.
SDL_GameController* FirstController() {
  static SDL_GameController* controller = nullptr;
  if (!Window::IsOpen() || !SDL_WasInit(SDL_INIT_GAMECONTROLLER)) return nullptr;
  if (controller && !SDL_GameControllerGetAttached(controller)) {
    SDL_GameControllerClose(controller);
    controller = nullptr;
  }
  // Stops at the first one that opens; joysticks that SDL has no button mapping for are passed
  // over. While one is held, others plugged in later are not looked at.
  for (int i = 0; !controller && i < SDL_NumJoysticks(); ++i) {
    if (SDL_IsGameController(i)) controller = SDL_GameControllerOpen(i);
  }
  return controller;
}

}  // namespace

GamepadInputSample WindowGamepad::Read() {
  SDL_GameController* controller = FirstController();
  if (!controller) return {};
  const auto isHeld = [=](SDL_GameControllerButton button) {
    return SDL_GameControllerGetButton(controller, button) != 0;
  };
  const auto stick = [=](SDL_GameControllerAxis x, SDL_GameControllerAxis y) {
    const auto read = [=](SDL_GameControllerAxis axis) {
      // SDL's axes run from -32768 to 32767, so the lowest would come out just below -1 without
      // the limit.
      return std::max(float(SDL_GameControllerGetAxis(controller, axis)) / 32767, -1.0f);
    };
    // SDL counts downwards as positive; the sample wants up.
    return Vec2{read(x), -read(y)};
  };
  const char* name = SDL_GameControllerName(controller);
  // SDL gives a new number at each plugging in, so even the same controller comes back as another
  // Device.
  const int number = SDL_JoystickInstanceID(SDL_GameControllerGetJoystick(controller));
  return {.Connected = true,
          .Confirm = isHeld(SDL_CONTROLLER_BUTTON_A),
          .Cancel = isHeld(SDL_CONTROLLER_BUTTON_B),
          .ZoomOut = isHeld(SDL_CONTROLLER_BUTTON_LEFTSHOULDER),
          .ZoomIn = isHeld(SDL_CONTROLLER_BUTTON_RIGHTSHOULDER),
          .Move = stick(SDL_CONTROLLER_AXIS_LEFTX, SDL_CONTROLLER_AXIS_LEFTY),
          .Scroll = stick(SDL_CONTROLLER_AXIS_RIGHTX, SDL_CONTROLLER_AXIS_RIGHTY),
          .Device = std::to_string(number) + ":" + (name ? name : "")};
}

bool WindowGamepad::CanRumble() {
  SDL_GameController* controller = FirstController();
  return controller && SDL_GameControllerHasRumble(controller);
}

void WindowGamepad::Rumble(int milliseconds, float strength) {
  constexpr int kFelt = 40;  // its motors take their time to start
  SDL_GameController* controller = FirstController();
  if (!controller) return;
  // Limited first, as more than 1 wouldn't fit into 16 bits; 0.5 gives 32767 for both motors.
  const auto force = Uint16(std::clamp(strength, 0.0f, 1.0f) * 0xFFFF);
  SDL_GameControllerRumble(controller, force, force, Uint32(std::max(milliseconds, kFelt)));
}

}  // namespace engine
