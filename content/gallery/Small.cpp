// The hall of the last film alone, without the city round it.
#include "content/story/chapter7/Small.h"

#include "content/gallery/Gallery.h"
#include "content/staging/Film.h"

namespace content {

static const GalleryScene Added{"Small", [] { return staging::Perform(WriteSmall); }};

}  // namespace content
