#pragma once
// The 3,400 soft 3D icons of the npm package @lobehub/fluent-emoji-3d, by their character.
#include <map>
#include <mutex>
#include <string>

#include "pack/Canvas.h"

namespace pack {

// Alpha of the faint seam around the icons, which is no part of their shape.
constexpr float kIconHaze = 0.1f;

class Icons {
 public:
  explicit Icons(std::string modulesFolder);  // node_modules

  // The icon's file; empty when there is none. "❤️" and "❤" are the same.
  std::string FileOf(const std::string& character) const;
  // Cut to what can be seen. May be called from several threads. Throws std::runtime_error.
  const Canvas& Find(const std::string& character);
  // With its margins, by the numbers of its file: "1f353". Throws std::runtime_error.
  engine::Picture Whole(const std::string& numbers) const;
  bool AreThere() const;

 private:
  std::string m_folder;
  std::mutex m_mutex;
  std::map<std::string, Canvas> m_icons;
};

}  // namespace pack
