#version 330
in vec4 shade;
in vec4 sunny;
in vec3 sunPlace;

uniform sampler2D lightMap;        // baked for the arena: sun / 1.25, sky, edge distance, floor markings
uniform sampler2DShadow sunDepth;  // moving things only

uniform vec4 _Flash = vec4(1.0, 1.0, 1.0, 0.0);   // rgb, a: how much of the thing it covers

out vec4 finalColor;

void main()
{
    float sun = texture(lightMap, vec2(shade.a, sunny.a)).r * 1.25 * texture(sunDepth, sunPlace);
    finalColor = vec4(mix(shade.rgb + sunny.rgb * sun, _Flash.rgb, _Flash.a), 1.0);
}
