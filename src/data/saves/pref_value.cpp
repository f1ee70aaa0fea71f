/*
 * Reads a setting from the preferences when it is constructed, and writes it back on change. Store
 * sets value before listeners are called, so they can already read the new one. The overloads of
 * Read and Write choose the stored kind by type.
 */
#include "data/saves/pref_value.h"

#include "engine/files/preferences.h"

namespace {

bool Read(const std::string& key, bool otherwise) { return Preferences::getInt(key, otherwise) != 0; }
int Read(const std::string& key, int otherwise) { return Preferences::getInt(key, otherwise); }
float Read(const std::string& key, float otherwise) { return Preferences::getFloat(key, otherwise); }

// Serves bool as well, since promotion to int beats conversion to float; true is stored as 1.
void Write(const std::string& key, int value) { Preferences::setInt(key, value); }
void Write(const std::string& key, float value) { Preferences::setFloat(key, value); }

}  // namespace

// Members start in declaration order: value must stay before onlyKey, which moves the key away.
template <class T>
PrefValue<T>::PrefValue(std::string key, T otherwise) : value(Read(key, otherwise)), onlyKey(std::move(key)) {}

template <class T>
void PrefValue<T>::Store(T now, bool flush) {
  value = now;
  Write(onlyKey, now);
  if (flush) Preferences::flush();
}

template <class T>
void PrefValue<T>::ChangeValue(T now) {
  Store(now, true);
  onValueChange(now);
}

// The template bodies are visible only here, so another type needs its own line.
template class PrefValue<bool>;
template class PrefValue<int>;
template class PrefValue<float>;

void PrefBool::SetValue(bool now) {
  Store(now, false);
  onValueChange(now);
}

void PrefabsInt::AddChangeValue(int amount) {
  // With value 5 and amount 3, 8 is stored and listeners hear 3.
  Store(value + amount, true);
  onValueChange(amount);
}
