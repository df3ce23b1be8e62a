#include "engine/Engine.h"

#include "engine/base/Guard.h"
#include "engine/content/Content.h"
#include "engine/draw/Drawing.h"
#include "engine/draw/Register.h"
#include "engine/input/GameInput.h"
#include "engine/loop/Loop.h"
#include "engine/loop/Time.h"
#include "engine/motion/Motion.h"
#include "engine/physics/Register.h"
#include "engine/solid/Register.h"
#include "engine/sound/AudioMixer.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Register.h"

namespace engine {

void Engine::Connect() {
  Loop::Parts() = {
      .pointers = &EventSystem::Deliver,
      .input = &GameInput::TickFixed,
      .motion = &AdvanceMotion,
      .layout = &Layout::Settle,
      .draw = &Drawing::DrawFrame,
      .reset =
          [] {
            ResetMotion();
            ResetInterface();
          },
  };
  RegisterDrawing();
  RegisterInterface();
  RegisterMotion();
  RegisterPhysics();
  RegisterSolids();
  GameInput::EnsureCreated();
}

void Engine::Start(const Options& options) {
  for (const std::string& package : options.packages) Content::Mount(package);
  if (!options.headless) Window::Open(options.window);
  if (!options.headless && options.sound) AudioMixer::OpenDevice();
  Connect();
}

void Engine::Run() {
  while (!Window::IsOpen() && !Loop::IsQuitting()) Loop::RunSteps(1);
  double last = Time::Real();
  while (!Loop::IsQuitting()) {
    Window::Pump();
    double now = Time::Real();
    Loop::RunFrame(now - last);
    last = now;
    Window::Present(Drawing::HasChanged());
  }
}

void Engine::Stop() {
  Loop::Quitting().Notify("quitting");
  FinishPool();
  AudioMixer::CloseDevice();
  Loop::Reset();
  Window::Close();
}

}  // namespace engine
