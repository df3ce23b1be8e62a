#pragma once
// A state of the application that only writes down what is asked of it, in place of the game's own:
//
//   std::string heard;
//   tests::ProbeState::Put(ENState::enMain, heard);      // "init 5 from 0, leave 5, ..."
#include <functional>
#include <string>

#include "app/AppStateManager.h"

namespace tests {

class ProbeState : public app::StateBase {
 public:
  ProbeState(app::ENState type, std::string& heard) : m_type(type), m_heard(heard) {}
  static ProbeState& Put(app::ENState type, std::string& heard) {
    auto state = std::make_unique<ProbeState>(type, heard);
    ProbeState& result = *state;
    app::AppStateManager::Instance().SetState(type, std::move(state));
    return result;
  }
  std::function<void()> then = [] {};  // at the end of entering it

  app::ENState GetStateType() const override { return m_type; }
  void OnInit(IState* last) override { Entered("init", last); }
  void OnEnter(IState* last) override { Entered("enter", last); }
  void OnExist() override { Write("leave"); }
  void OnRender() override { Write("render"); }

 private:
  void Write(const std::string& what) { m_heard += what + " " + std::to_string(int(m_type)) + ", "; }
  void Entered(const std::string& how, IState* last) {
    const int from = last ? int(last->GetStateType()) : 0;
    m_heard += how + " " + std::to_string(int(m_type)) + " from " + std::to_string(from) + ", ";
    then();
  }

  app::ENState m_type;
  std::string& m_heard;
};

}  // namespace tests
