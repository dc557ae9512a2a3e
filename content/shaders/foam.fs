#version 330
in vec2 place;
in vec2 mapPlace;
in float across;

uniform sampler2D lightMap;
uniform sampler2D grain;
uniform vec3 sunColor;
uniform vec3 skyColor;
uniform float time;

uniform vec4 _Color = vec4(0.957, 0.984, 0.941, 1.0);

out vec4 finalColor;

// Rows of foam that come in and thin out. They are broken wherever the drifting noise is low.
void main()
{
    float noise = texture(grain, place * 0.16 + vec2(time * 0.012, -time * 0.009)).b;
    float wave = fract(across * 1.5 + 0.12 * time + 0.5 * noise);
    float foam = smoothstep(0.80, 0.90, wave) * (1.0 - smoothstep(0.93, 1.0, wave)) * smoothstep(0.42, 0.56, noise);
    vec4 baked = texture(lightMap, mapPlace);
    finalColor = vec4(_Color.rgb * (skyColor * baked.g + sunColor * baked.r), 0.75 * foam * _Color.a * (1.0 - across));
}
