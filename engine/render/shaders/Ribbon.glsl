// What the vertex stage gets of trails and lines. The layout is that of engine/render/lines/Ribbon.cpp.
#ifdef VERTEX
layout(location = 0) in vec4 PlaceAndAcross;    // in the world; -1 and 1 at the edges
layout(location = 1) in vec3 AlongLengthWidth;  // metres: from the beginning, of the whole, across
layout(location = 2) in vec4 RibbonColor;
#endif
