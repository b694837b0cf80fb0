// The hero's return alone, without the city round it.
#include "content/story/chapter1/Vanilla.h"

#include "content/gallery/Gallery.h"
#include "content/staging/Film.h"

namespace content {

static const GalleryScene Added{"Vanilla", [] { return staging::Perform(WriteVanilla); }};

}  // namespace content
