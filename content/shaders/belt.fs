#version 330
in vec3 place;
in vec3 sunPlace;
in vec2 mapPlace;
in vec2 along;            // x: -1..1 across, y: units along the belt

uniform sampler2D lightMap;
uniform sampler2DShadow sunDepth;
uniform vec3 sunColor;
uniform vec3 skyColor;
uniform float time;

uniform vec4 _Color = vec4(0.227, 0.255, 0.376, 1.0);
uniform vec4 _Arrow = vec4(0.957, 0.718, 0.247, 1.0);
uniform vec4 _ScrollRate = vec4(0.0, -1.5, 1.0, 1.0);   // y: units a second against the way, w: which way the arrows point

out vec4 finalColor;

void main()
{
    float way = along.y + time * _ScrollRate.y;
    float cleat = fract(way * 3.0);
    float arrow = fract(way * 0.5 + abs(along.x) * 0.30 * _ScrollRate.w);
    vec3 color = _Color.rgb * (0.88 + 0.24 * smoothstep(0.0, 0.12, cleat) * (1.0 - smoothstep(0.8, 1.0, cleat)));
    float mark = smoothstep(0.0, 0.03, arrow) * (1.0 - smoothstep(0.21, 0.24, arrow)) * step(abs(along.x), 0.62);
    color = mix(color, _Arrow.rgb, mark * 0.9);
    vec4 baked = texture(lightMap, mapPlace);
    float sun = texture(sunDepth, sunPlace) * baked.r * 1.02;
    finalColor = vec4(color * (skyColor * baked.g + sunColor * sun), 1.0);
}
