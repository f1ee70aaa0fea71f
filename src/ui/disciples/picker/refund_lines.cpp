/*
 * Turns what a dismissal returns into display cells, items first and then one for each book, and
 * pops them up in a window.
 */
#include "ui/disciples/picker/refund_lines.h"

#include "battle/skill.h"
#include "disciples/raising/dismissal.h"
#include "disciples/skill_data.h"

AwardItemsCanvas::Units RefundLines(const DismissalRefund& refund) {
  AwardItemsCanvas::Units lines = AwardItemsShowUnit::Of(refund.items);
  for (const auto& book : refund.books) {
    const Skill* skill = book->Template();
    // A book without a template still gets its cell, with an empty description.
    lines.push_back({book->GetMyIcon(), 1, book->skillName, skill ? skill->Description(book->upgrade) : ""});
  }
  return lines;
}

void ShowRefund(const AwardItemsCanvas::Units& lines) {
  if (!lines.empty()) AwardItemsCanvas::Present(CanvasType::PopUpPanel, "遣返弟子返还材料", lines);
}
