#pragma once
// Templates read in the background while the game starts, so that the home screen opens without a wait.
#include <string>

namespace assets {

class PreloadManager {
 public:
  static void Init();
  static void PreLoad(std::string templateName);
  static void ReleaseAll();  // once the home screen is there
};

}  // namespace assets
