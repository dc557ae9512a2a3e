#version 330
// Walls between two heights of the floor. A wall's own height counts from its upper edge.
in vec3 vertexPosition;
in vec3 vertexNormal;

uniform mat4 mvp;
uniform mat4 matModel;
uniform mat4 sunMatrix;
uniform vec4 mapArea;
uniform vec3 sunWay;
uniform vec3 sunColor;
uniform vec3 skyColor;
uniform vec3 bounceColor;

out vec4 shadeHeight;     // rgb: light without the sun, a: height above the floor
out vec4 sunnyBelow;      // rgb: what the sun adds, a: units below the upper edge
out vec3 sunPlace;
out vec4 mapPlace;         // where the sun ray meets the floor, and the top beside the edge

void main()
{
    vec3 place = (matModel * vec4(vertexPosition, 1.0)).xyz;
    vec3 n = normalize(mat3(matModel) * vertexNormal);
    shadeHeight = vec4(mix(bounceColor, skyColor, n.z * 0.5 + 0.5), place.z);
    sunnyBelow = vec4(sunColor * max(dot(n, sunWay), 0.0), vertexPosition.z);
    sunPlace = (sunMatrix * vec4(place, 1.0)).xyz;
    vec4 feet = vec4(place.xy - sunWay.xy * (max(place.z, 0.0) / sunWay.z), place.xy - n.xy * 0.2);
    mapPlace = (feet - mapArea.xyxy) * mapArea.zwzw;
    gl_Position = mvp * vec4(vertexPosition, 1.0);
}
