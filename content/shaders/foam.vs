#version 330
// The strip of water along a shore.
in vec3 vertexPosition;
in vec4 vertexColor;      // a: 0 at the shore, 1 at the other side of the strip

uniform mat4 mvp;
uniform mat4 matModel;
uniform vec4 mapArea;

out vec2 place;
out vec2 mapPlace;
out float across;

void main()
{
    place = (matModel * vec4(vertexPosition, 1.0)).xy;
    mapPlace = (place - mapArea.xy) * mapArea.zw;
    across = vertexColor.a;
    gl_Position = mvp * vec4(vertexPosition, 1.0);
}
