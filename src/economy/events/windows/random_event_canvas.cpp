/*
 * Opens a popup for each event that RandomEventManager reports and fills in the disciple's
 * portrait, the title and the text. From Show until CloseNow it keeps the manager's onNowShow
 * raised.
 */
#include "economy/events/windows/random_event_canvas.h"

#include "economy/events/random_events.h"
#include "engine/figures/figure.h"
#include "engine/text/text.h"
#include "ui/kit/disciple_views.h"

REFLECT(RandomEventCanvas) { AUTHORED(skeletonUI, 任务名称, 描述Text); }

// Subscribes during static initialisation, so no window has to exist before the first event is
// heard.
[[maybe_unused]] static const EventToken heard = RandomEventManager::mOnHappened.add(
    [](const std::shared_ptr<CharacterData>& disciple, const std::string& title, const std::string& text) {
      RandomEventCanvas::Present(CanvasType::PopUpPanel, disciple, title, text);
    });

static void HoldEvents(bool held) {
  // Without a manager there is nothing to hold, so the call does nothing.
  if (const auto events = RandomEventManager::singleton()) events->onNowShow = held;
}

void RandomEventCanvas::Show(const std::shared_ptr<CharacterData>& characterData, const std::string& Title,
                             const std::string& desc) {
  HoldEvents(true);
  ShowPortrait(*skeletonUI, characterData.get());
  任务名称->text = Title;
  描述Text->text = desc;
}

void RandomEventCanvas::CloseNow(bool isManagerCommand) {
  BaseCanvas::CloseNow(isManagerCommand);
  // Released last, once the base class has done its closing.
  HoldEvents(false);
}
