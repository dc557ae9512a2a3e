#version 330
in vec3 place;
in vec3 sunPlace;
in vec2 mapPlace;
in float fromShore;

uniform sampler2D lightMap;
uniform sampler2D grain;
uniform sampler2DShadow sunDepth;
uniform vec3 sunColor;
uniform vec3 skyColor;
uniform float time;

uniform vec4 _Color = vec4(0.247, 0.714, 0.776, 1.0);
uniform vec4 _Foam = vec4(0.957, 0.984, 0.941, 1.0);

out vec4 finalColor;

void main()
{
    vec4 baked = texture(lightMap, mapPlace);
    float ripple = texture(grain, place.xy * 0.19 + vec2(time * 0.021, time * 0.013)).b
                 + texture(grain, place.yx * 0.27 - vec2(time * 0.017, time * 0.024)).b;
    float shore = fromShore + (ripple - 1.0) * 0.35;
    float sun = texture(sunDepth, sunPlace) * baked.r * 1.02;

    vec3 color = _Color.rgb * (0.82 + 0.36 * (1.0 - smoothstep(0.25, 1.25, shore)));
    color = mix(color, _Foam.rgb, 0.75 * (1.0 - smoothstep(0.0, 0.06, abs(shore - 0.34 - 0.05 * sin(time * 1.3)))));
    color = mix(color, _Foam.rgb, 0.9 * (1.0 - smoothstep(0.11, 0.17, shore)));
    color *= skyColor * baked.g + sunColor * sun;
    color += sunColor * sun * smoothstep(1.28, 1.34, ripple) * 0.35;
    finalColor = vec4(color, 1.0);
}
