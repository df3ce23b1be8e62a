#pragma once
// Somebody who plays from a shell, by the command tools/hand. It writes what he does into the file `in` of a folder;
// the game does it, and answers in the file `out` with how the player stands.
//
//   build/debug/match3 --offscreen --hand /tmp/anna
//   tools/hand /tmp/anna tap gameLevel_Button
#include <sstream>
#include <string>

#include "engine/loop/Task.h"

namespace app {

class ShellPlayer {
 public:
  static void Start(const std::string& folder);

 private:
  explicit ShellPlayer(const std::string& folder) : m_folder(folder) {}
  engine::Task<> Play();
  engine::Task<> Do();  // what m_words say
  template <class Value>
  Value Next();

  // Each by the word of that name.
  engine::Task<> See();
  engine::Task<> Film();
  engine::Task<> TapThere();
  engine::Task<> TapBoth();
  engine::Task<> TapQuickly();
  engine::Task<> Fold();
  engine::Task<> DragThere();
  engine::Task<> Type();
  engine::Task<> Back();
  engine::Task<> Open();
  engine::Task<> Close();
  engine::Task<> Wait();
  engine::Task<> Moves();
  engine::Task<> MakeMoves(int count);
  engine::Task<> Win();
  engine::Task<> Lose();
  engine::Task<> Hours();
  engine::Task<> Level();
  engine::Task<> State();
  engine::Task<> Quit();

  const std::string m_folder;
  std::istringstream m_words;
  std::string m_answer;  // after how the player stands
};

}  // namespace app
