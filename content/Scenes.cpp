#include "content/Scenes.h"

#include "content/gallery/Gallery.h"

namespace content {

void RegisterScenes() { GalleryScene::RegisterAll(); }

}  // namespace content
