#pragma once

// A text for tests with everything that has ever broken an XML document, and what must come back of it.

inline constexpr const char* hostileText = "\"a'&#x22;&amp;]]>--><b>\\ \t\r\n\x01 Ren\xE9";
inline constexpr const char* hostileTextRead = "\"a'&#x22;&amp;]]>--><b>\\ \t\r\n? Ren\xC3\xA9";
// The same as a path, whose bytes have no encoding.
inline constexpr const char* hostilePathRead = "\"a'&#x22;&amp;]]>--><b>\\ \t\r\n? Ren?";
