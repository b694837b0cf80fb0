#pragma once
#include "content/interface/Panel.h"

namespace content {

/// What somebody says, to be read at the lower edge of a screen: words on glass that is as large as they are.
engine::Ref<engine::Text> PutSpokenWords(const Panel& screen);

}  // namespace content
