#pragma once
// What the program can be told when it starts. `./play --help` prints them.
#include <string>
#include <vector>

namespace app {

struct StartOptions {
  std::string trial;             // straight into a level off the path
  int level = 0, seed = 0;       // straight into this level; the same game each time with a seed
  int knock = 0;                 // opens this knock ball level
  int minigame = 0;              // plays this small game
  int moves = 0;                 // the machine plays so many in it
  std::string course;            // the file for how it is played
  std::vector<std::string> set;  // "Gems=900": a value of the player's
  int area = 0, builds = 0;      // home in this area, with so many of its tasks built
  std::string store;             // what the trial store answers, payment after payment; it asks otherwise
  std::string adverts;        // what becomes of house films, one after another; the player decides otherwise
  std::string campaign;       // where the player came from
  std::string link;           // that has opened the game
  std::string event;          // brings this timed event to one of its states: see TryEvent.h
  std::string story;          // plays this film of the land under clouds, whose event is then open
  int land = 0;               // shows all of it, with the clouds gone from so many areas
  std::string window;         // opens this window; "?" lists them
  std::string notifications;  // of the phone: "allowed", "forbidden"; none: it has none
  std::vector<std::string> taps;  // these buttons, one after another
  float random = 0;               // then somebody without a plan plays for so many seconds
  bool eager = false;             // he wants nothing but the next level
  std::string hand;               // the folder in which tools/hand meets the game
  std::string picture;            // writes a PNG there after so many seconds, and ends
  float after = 2;
  int film = 0;         // so many pictures instead, a twentieth of a second apart
  bool memory = false;  // prints then what the game holds
  bool check = false;   // reads all of the content, and ends
  int walk = 0;         // rounds through all places
  std::string places;   // writes down there how much room each text has, and ends
  std::string history;  // writes what the player did there, as CSV, and ends
  int width = 0, height = 0;
  int cutOut = 0;  // what the phone's camera takes from the upper edge, in pixels
  bool offscreen = false, headless = false, silent = false;
  std::string server;    // the address of all back ends; none: the game plays without
  std::string country;   // where the phone is: "DE"
  std::string language;  // of the phone: "de"; none: the desktop's own
  std::string device;    // who this phone is to them
  std::string signIn;    // who signs in at other services: see TrialSignIn.h
  std::string games;     // who is signed in to the phone's games service
  std::string data;      // the folder of the player's data
  std::string pack;      // the content; beside the program unless named

  // Prints what is wrong, or the help, and ends the program.
  static StartOptions Read(int argc, char** argv);
};

}  // namespace app
