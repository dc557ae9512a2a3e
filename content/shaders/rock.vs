#version 330
// Stone: its facets are lit as flat planes, whatever the normals of their corners.
in vec3 vertexPosition;

uniform mat4 mvp;
uniform mat4 matModel;
uniform mat4 sunMatrix;
uniform vec4 mapArea;
uniform vec3 sunWay;

out vec3 place;
out vec3 sunPlace;
out vec2 foot;            // where the sun ray meets the floor, in the baked light

void main()
{
    place = (matModel * vec4(vertexPosition, 1.0)).xyz;
    sunPlace = (sunMatrix * vec4(place, 1.0)).xyz;
    foot = (place.xy - sunWay.xy * (max(place.z, 0.0) / sunWay.z) - mapArea.xy) * mapArea.zw;
    gl_Position = mvp * vec4(vertexPosition, 1.0);
}
