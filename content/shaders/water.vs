#version 330
// Water knows its shore from its vertices.
in vec3 vertexPosition;
in vec4 vertexColor;      // r: distance to the shore / 4

uniform mat4 mvp;
uniform mat4 matModel;
uniform mat4 sunMatrix;
uniform vec4 mapArea;

out vec3 place;
out vec3 sunPlace;
out vec2 mapPlace;
out float fromShore;      // in units

void main()
{
    place = (matModel * vec4(vertexPosition, 1.0)).xyz;
    sunPlace = (sunMatrix * vec4(place, 1.0)).xyz;
    mapPlace = (place.xy - mapArea.xy) * mapArea.zw;
    fromShore = vertexColor.r * 4.0;
    gl_Position = mvp * vec4(vertexPosition, 1.0);
}
