#pragma once
// What the game was given, by name. Content lies in packages and in things built into the program; an asset
// is loaded once, shared by all who ask for it, and dropped with its last handle.
//
//   engine::Asset<Template> card = Load<Template>("UICtrlShop");     // null when there is none
//   auto sound = co_await LoadAsync<Sound>("Click");
//
// An asset type names its folder and knows its own bytes:
//   static constexpr std::string_view Folder = "sounds/";
//   static std::shared_ptr<const Sound> Decode(std::string_view name, std::string_view bytes);  // may throw
//   static constexpr bool IsDecodedOnPool = true;  // for LoadAsync; where Decode asks for nothing else by name
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <typeindex>
#include <vector>

#include "engine/loop/Task.h"

namespace engine {

template <class T>
using Asset = std::shared_ptr<const T>;

template <class T>
Asset<T> Load(std::string_view name);
// The same in a later frame: what takes long to decode, a picture above all, holds up none. In a level it comes after
// so many steps, always the same, so that recorded games go the same way.
template <class T>
Task<Asset<T>> LoadAsync(std::string name, CancelToken owner = {});

class Content {
 public:
  // The files of a package can be found from now on; those of a later one hide the earlier ones' of the same
  // name.
  static void Mount(const std::string& packagePath);
  // A file built into the program, or made by a test. Hides none that lies in a package.
  static void AddBuiltIn(std::string name, std::string bytes);
  static void Reset();  // forgets packages, built-in files and loaded assets

  // Gives bytes to names of a folder that have no file, so that content can speak of whole families of names:
  // clips, effects, sounds. The first maker that has something counts. They stay over a Reset.
  using Maker = std::optional<std::string> (*)(std::string_view name);
  static void AddMaker(const std::string& folder, Maker maker);

  // By name with its folder: "tables/AudiosTable".
  static std::optional<std::string_view> Find(std::string_view name);
  static std::vector<std::string> Names(std::string_view folder);  // below this folder, without it; sorted

 private:
  template <class T>
  friend Asset<T> Load(std::string_view name);
  using DecodeCall = std::shared_ptr<const void> (*)(std::string_view, std::string_view);
  static std::shared_ptr<const void> LoadAs(std::type_index type, std::string_view folder,
                                            std::string_view name, DecodeCall decode);
  template <class T>
  friend Task<Asset<T>> LoadAsync(std::string name, CancelToken owner);
  static Task<std::shared_ptr<const void>> LoadOnPool(std::type_index type, std::string_view folder,
                                                      std::string name, DecodeCall decode);

  template <class T>
  static std::shared_ptr<const void> DecodeAs(std::string_view name, std::string_view bytes) {
    return std::static_pointer_cast<const void>(Asset<T>(T::Decode(name, bytes)));
  }
};

template <class T>
Asset<T> Load(std::string_view name) {
  return std::static_pointer_cast<const T>(
      Content::LoadAs(typeid(T), T::Folder, name, &Content::DecodeAs<T>));
}

template <class T>
Task<Asset<T>> LoadAsync(std::string name, [[maybe_unused]] CancelToken owner) {
  if constexpr (requires { T::IsDecodedOnPool; }) {
    co_return std::static_pointer_cast<const T>(
        co_await Content::LoadOnPool(typeid(T), T::Folder, std::move(name), &Content::DecodeAs<T>));
  } else {
    co_await NextFrame();
    co_return Load<T>(name);
  }
}

}  // namespace engine
