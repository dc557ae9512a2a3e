#version 330
#pragma vertices toy TREAD
#pragma closeUp toyCloseUp
// Rubber treads. The cleats catch the light and slide while the tank drives.
in vec4 shade;
in vec4 sunny;
in vec3 sunPlace;
in float along;

uniform sampler2D lightMap;
uniform sampler2DShadow sunDepth;

uniform vec4 _MainTex_ST = vec4(1.0, 5.0, 0.0, 0.0);   // y: cleats a unit, w: how far they have moved
uniform vec4 _Flash = vec4(1.0, 1.0, 1.0, 0.0);

out vec4 finalColor;

void main()
{
    float sun = texture(lightMap, vec2(shade.a, sunny.a)).r * 1.25 * texture(sunDepth, sunPlace);
    float place = fract(along * _MainTex_ST.y - _MainTex_ST.w);
    float cleat = smoothstep(0.0, 0.12, place) * (1.0 - smoothstep(0.46, 0.58, place));
    vec3 color = (shade.rgb + sunny.rgb * sun) * (0.9 + 0.75 * cleat);
    finalColor = vec4(mix(color, _Flash.rgb, _Flash.a), 1.0);
}
