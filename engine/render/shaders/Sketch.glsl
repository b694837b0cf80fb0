// Lines and faces in one colour, for those who build the game.
#state blend alpha cull none depth test
#vertex
layout(location = 0) in vec3 Place;
layout(location = 1) in vec4 PlaceColor;
out vec4 Paint;
void main() {
    Paint = vec4(ToLight(PlaceColor.rgb), PlaceColor.a);
    gl_Position = ToClip * vec4(Place, 1);
}
#fragment
in vec4 Paint;
layout(location = 0) out vec4 Result;
void main() { Result = Paint; }

// The same, seen through whatever stands before it.
#pass Over
#state blend alpha cull none depth ignore
