// What a dismissal gives back, as the cells of a window.
#pragma once

#include "ui/kit/award_items_canvas.h"

struct DismissalRefund;

AwardItemsCanvas::Units RefundLines(const DismissalRefund& refund);
void ShowRefund(const AwardItemsCanvas::Units& lines);  // nothing without lines
