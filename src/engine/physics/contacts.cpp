/*
 * Keeps the lists of switched-on colliders and bodies, and in the solver phase finds which
 * triggers overlap something and tells the listeners. A step takes fresh shapes sorted by their
 * left edge, sweeps them for overlapping pairs, and compares these with the pairs of the step
 * before to get the ended, begun and lasting ones. All of it works on one shared set of lists,
 * which handlers may change by switching colliders off while they are being told.
 */
#include "engine/physics/contacts.h"

#include "engine/run/app.h"
#include "engine/world/world.h"

namespace engine {
namespace {

// A pair that overlaps, the older collider first.
struct Contact {
  Collider *a, *b;
  // Copies of the colliders' numbers, so that order and equality follow age and not addresses.
  uint64_t older, younger;
  bool operator==(const Contact& o) const { return older == o.older && younger == o.younger; }
  bool operator<(const Contact& o) const { return older != o.older ? older < o.older : younger < o.younger; }
};

// A collider as one step sees it.
struct Seen {
  Area bounds;
  Collider* collider;
  // Points at the collider's own cached shape, so it stays good for the sweep as long as the
  // collider lives.
  const Shape* shape;
  RigidBody* body;
  bool trigger;
  // Empty until first asked for, because finding a listener may climb through all ancestors.
  std::optional<bool> listens = {};
};

struct Lists {
  std::vector<Collider*> colliders;  // by their left edge in the last step, so that sorting them again costs little
  std::vector<RigidBody*> bodies;    // by the address of their object
  std::vector<RigidBody*> arrivals;  // the same as they came: no shove may depend on an address
  std::vector<Contact> contacts;     // of the last step, in order
  std::vector<Contact> before, ended, begun, lasting;
  std::vector<Seen> seen;
  std::vector<Collider*> unseen;
};
Lists& lists() {
  // Never deleted, so colliders that go away while the program exits can still sign out.
  static Lists* all = new Lists;
  return *all;
}

// Gives the first body whose object is not below this address, which may be the end or a body of
// another object: callers must compare.
auto placeOf(const Object* object) {
  auto& bodies = lists().bodies;
  return std::lower_bound(bodies.begin(), bodies.end(), object,
                          [](const RigidBody* body, const Object* o) { return std::less<>()(&body->object(), o); });
}

bool hears(const Component& component) {
  return component.effective() && component.classInfo().handlers() & Component::Contact;
}

// The own object or the nearest one above with someone who wants to know.
const Object* listener(const Collider& collider) {
  for (const Object* at = &collider.object(); at; at = at->parent())
    for (const Component* component : at->components())
      if (hears(*component)) return at;
  return nullptr;
}

void tell(const Collider& self, Collider& other, void (Component::*handler)(Collider&)) {
  const Object* object = listener(self);
  if (!object) return;
  for (Component* component : object->components()) {
    // One of those before may have switched off either side.
    if (!self.effective() || !other.effective()) return;
    if (hears(*component)) guarded(*component, "onContact", [&] { (component->*handler)(other); });
  }
}

// Walks ended, begun or lasting, not `contacts`: a handler that switches off a collider erases
// from `contacts` only and leaves this loop intact.
void tell(const std::vector<Contact>& contacts, void (Component::*handler)(Collider&)) {
  for (const Contact& contact : contacts) {
    tell(*contact.a, *contact.b, handler);
    tell(*contact.b, *contact.a, handler);
  }
}

[[maybe_unused]] const int phase = App::atPhase(Phase::Solver, [] {
  // Bodies are moved first, so that overlaps are judged by the places they end up in.
  Solver::step();
  Contacts::step();
});

}  // namespace

const std::vector<Collider*>& Contacts::colliders() { return lists().colliders; }
const std::vector<RigidBody*>& Contacts::bodies() { return lists().arrivals; }

void Contacts::add(Collider& collider) { lists().colliders.push_back(&collider); }
void Contacts::remove(Collider& collider) {
  std::erase(lists().colliders, &collider);
  // With its pairs gone from the last step's contacts, the next step cannot count them as ended,
  // hence no exit notice.
  std::erase_if(lists().contacts, [&](const Contact& c) { return c.a == &collider || c.b == &collider; });
  Solver::forget(collider);
}

void Contacts::add(RigidBody& body) {
  // Inserted in its place, since placeOf searches by halves and needs the order.
  lists().bodies.insert(placeOf(&body.object()), &body);
  lists().arrivals.push_back(&body);
}
void Contacts::remove(RigidBody& body) {
  std::erase(lists().bodies, &body);
  std::erase(lists().arrivals, &body);
  Solver::forget(body);
}

RigidBody* Contacts::bodyOf(const Collider& collider) {
  auto& bodies = lists().bodies;
  if (bodies.empty()) return nullptr;
  for (const Object* at = &collider.object(); at; at = at->parent())
    if (auto found = placeOf(at); found != bodies.end() && &(*found)->object() == at) return *found;
  return nullptr;
}

// By insertion: from one step to the next hardly anybody changes places.
void Contacts::sortFromTheLeft() {
  auto& all = lists();
  all.seen.clear();
  all.unseen.clear();
  for (Collider* collider : all.colliders) {
    RigidBody* body = bodyOf(*collider);
    // Those that take no part are set aside, not dropped: `colliders` is rebuilt from both lists
    // below and must still hold everyone who is on.
    if (takesPart(*collider, body)) {
      const Shape& shape = collider->shape();
      all.seen.push_back({shape.bounds, collider, &shape, body, collider->trigger});
    } else {
      all.unseen.push_back(collider);
    }
  }
  for (size_t i = 1; i < all.seen.size(); ++i)
    for (size_t j = i; j > 0 && all.seen[j].bounds.min.x < all.seen[j - 1].bounds.min.x; --j)
      std::swap(all.seen[j], all.seen[j - 1]);
  all.colliders = all.unseen;
  for (const Seen& seen : all.seen) all.colliders.push_back(seen.collider);
}

void Contacts::findOverlaps() {
  auto& all = lists();
  all.contacts.clear();
  auto listens = [](Seen& seen) {
    if (!seen.listens) seen.listens = listener(*seen.collider) != nullptr;
    return *seen.listens;
  };
  for (size_t i = 0; i < all.seen.size(); ++i) {
    Seen& a = all.seen[i];
    // Sorted by left edge, so the first one that starts at or beyond a's right edge ends the
    // search: if a spans 0 to 2, nothing from 2 onwards can overlap it.
    for (size_t j = i + 1; j < all.seen.size() && all.seen[j].bounds.min.x < a.bounds.max.x; ++j) {
      Seen& b = all.seen[j];
      if (!(a.trigger || b.trigger) || !(a.bounds.min.y < b.bounds.max.y && b.bounds.min.y < a.bounds.max.y)) continue;
      // Parts of one body, or colliders of one object, do not report each other.
      if ((a.body && a.body == b.body) || &a.collider->object() == &b.collider->object()) continue;
      // The exact shape test costs most and comes last, for pairs with at least one listener.
      if ((!listens(a) && !listens(b)) || !a.shape->overlaps(*b.shape)) continue;
      Collider *older = a.collider, *younger = b.collider;
      // Left and right may change between steps; older and younger do not, so a pair compares
      // equal to itself later.
      if (older->number_ > younger->number_) std::swap(older, younger);
      all.contacts.push_back({older, younger, older->number_, younger->number_});
    }
  }
  // The set differences in step() need both lists in order.
  std::sort(all.contacts.begin(), all.contacts.end());
}

void Contacts::step() {
  auto& all = lists();
  std::swap(all.before, all.contacts);
  sortFromTheLeft();
  findOverlaps();

  auto difference = [](const auto& from, const auto& without, auto& to) {
    to.clear();
    std::set_difference(from.begin(), from.end(), without.begin(), without.end(), std::back_inserter(to));
  };
  // If 1-2 and 1-3 overlapped before and 1-3 and 2-3 do now, then 1-2 has ended, 2-3 has begun and
  // 1-3 lasts.
  difference(all.before, all.contacts, all.ended);
  difference(all.contacts, all.before, all.begun);
  difference(all.contacts, all.begun, all.lasting);
  // A pair also vanishes when the body of one side is no longer simulated; that is not reported as
  // an exit.
  std::erase_if(all.ended,
                [](const Contact& c) { return !takesPart(*c.a, bodyOf(*c.a)) || !takesPart(*c.b, bodyOf(*c.b)); });
  tell(all.ended, &Component::onContactExit);
  tell(all.begun, &Component::onContactEnter);
  tell(all.lasting, &Component::onContactStay);
}

std::vector<Collider*> collidersAt(Vec2 point) {
  std::vector<Collider*> found;
  for (Collider* collider : Contacts::colliders()) {
    const RigidBody* body = Contacts::bodyOf(*collider);
    // Does not ask whether the collider has joined, so it can be found here before its start
    // handler has run.
    if ((!body || body->simulated) && collider->contains(point)) found.push_back(collider);
  }
  std::sort(found.begin(), found.end(), [](const Collider* a, const Collider* b) {
    float ya = a->object().position().y, yb = b->object().position().y;
    return ya != yb ? ya < yb : Contacts::younger(*a, *b);
  });
  return found;
}

}  // namespace engine
