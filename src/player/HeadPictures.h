#pragma once
// Faces that players brought from elsewhere, by web address. Fetched once and kept.
//
//   auto face = co_await HeadPictures::Load(address, Alive());
//   if (face) image->sprite = face;
#include <memory>
#include <string>

#include "engine/loop/Task.h"

namespace engine {
class Sprite;
}

namespace player {

class HeadPictures {
 public:
  // The social service gives out small pictures. It has larger ones for whoever asks by the account in the address.
  static std::string LargerPicture(const std::string& url);
  // Null when the address is none, or there is no answer. Tells OnChangeHeadIconId when the player's own is
  // there for the first time.
  static engine::Task<std::shared_ptr<const engine::Sprite>> Load(std::string url,
                                                                  engine::CancelToken owner = {});
};

}  // namespace player
