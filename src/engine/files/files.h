// Whole files below the writable folder. Names with "..", empty parts or a leading "/" are refused.
//
// Changes gather and reach the disk as one batch, all or nothing, written by a thread of its own. The disk always holds
// the end of some earlier frame, and the version before of each file as NAME.old. Reads see the newest state at once.
#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "engine/run/event.h"

namespace engine {

// A file anywhere on the disk, none when it cannot be read.
std::optional<std::string> readWhole(const std::string& path);

// What the player should know, the worst last.
enum class DiskTrouble {
  None,
  Lost,        // a file has gone or had no sound version left, or a record in it was unusable
  Refused,     // the disk takes nothing; it is tried again and again
  Unreadable,  // this game lacks part of its past, as when a file cannot be read, so it writes nothing at all
};

class Files {
 public:
  static const std::string& folder();  // the writable one, with a "/" at its end

  static bool validName(std::string_view name);  // one file name: no separators, no "..", not empty
  static std::optional<std::string> read(std::string_view path);
  // The newest version that is sound. A damaged one is kept aside and logged.
  static std::optional<std::string> read(std::string_view path, const std::function<bool(const std::string&)>& sound);
  static bool exists(std::string_view path);

  // False for a path that is refused.
  static bool write(std::string_view path, std::string text);
  // A text that the caller keeps. He may change it, and write it again, once the disk lets go of it.
  static bool write(std::string_view path, std::shared_ptr<const std::string> text);
  static bool heldByDisk(std::string_view path);
  static bool remove(std::string_view path);
  // Keeps a text that turned out to be unusable in the folder "aside", once for each content.
  static void keepAside(std::string_view path, std::string text);

  // A batch leaves at the end of a frame, unless somebody holds it back; after a second it leaves all the same.
  static Event<bool()> holdsBack;    // the save queue answers
  static Event<void()> beforeBatch;  // whoever keeps changes to himself writes them now
  static void askForBatch();         // for such a change that should not wait for others
  static void endOfFrame();
  static void commit();  // the batch leaves now: never in the middle of a step of the game
  // Waits until the disk holds the batches that have left; false when it refuses. That is tried again later.
  static bool settle();
  static bool flush();   // commit and settle
  static bool secure();  // the same, but the journal is enough: the next start would finish the batch

  static DiskTrouble trouble();  // also after closing
  // For a game that could not load all of its past. The trouble is Unreadable from now on.
  static void stopWriting();
  // Takes a folder for as long as this process lives; false when another one has it. Waits for one that is ending.
  static bool claim(const std::string& folder);

  // The application opens its data folder when it starts and closes it when it stops.
  static void open(std::string folder);
  static void close();
  static int openings();  // grows with each one: what was read before is out of date
};

}  // namespace engine
