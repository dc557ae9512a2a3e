#version 330
in vec3 vertexPosition;
in vec2 vertexTexCoord;   // x: 0..1 across, y: units along

uniform mat4 mvp;
uniform mat4 matModel;
uniform mat4 sunMatrix;
uniform vec4 mapArea;

out vec3 place;
out vec3 sunPlace;
out vec2 mapPlace;
out vec2 along;

void main()
{
    place = (matModel * vec4(vertexPosition, 1.0)).xyz;
    sunPlace = (sunMatrix * vec4(place, 1.0)).xyz;
    mapPlace = (place.xy - mapArea.xy) * mapArea.zw;
    along = vec2(vertexTexCoord.x * 2.0 - 1.0, vertexTexCoord.y);
    gl_Position = mvp * vec4(vertexPosition, 1.0);
}
