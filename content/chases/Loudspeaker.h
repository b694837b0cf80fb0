#pragma once

namespace content {

/// The doctor's voice from a helicopter, tinny and heard from everywhere. `text` is the key of the same words to read.
void SayByLoudspeaker(const char* text, const char* words);

}  // namespace content
