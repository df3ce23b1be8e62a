#pragma once
// Faces that players brought from elsewhere, by web address. Their files stay on the phone until nobody has looked at them for
// two months; of those that no page shows, the last ten stay in memory.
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
  static void DropOld();  // at the start, before anything is fetched
  // The social service gives out small pictures. It has larger ones for whoever asks by the account in the address.
  static std::string LargerPicture(const std::string& url);
  // Null when the address is none, or there is no answer. Tells OnChangeHeadIconId when the player's own is
  // there for the first time.
  static engine::Task<std::shared_ptr<const engine::Sprite>> Load(std::string url,
                                                                  engine::CancelToken owner = {});
};

}  // namespace player
