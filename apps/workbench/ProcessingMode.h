#pragma once

// Which kind of page a file gets: a standard one with the steps of its family, or a free one on which the
// user chains algorithms by hand. Pages that are open keep their kind.

// 0 is standard, 1 free; anything else is refused.
bool SetFreeMode(unsigned mode);
bool IsFreeMode();
