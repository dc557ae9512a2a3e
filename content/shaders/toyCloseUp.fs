#version 330
in vec4 placeAo;
in vec4 normalEmit;
flat in vec3 paint;

uniform sampler2DShadow sunDepth;  // everything on the stage
uniform mat4 sunMatrix;            // world to the sun's depth picture, 0..1
uniform vec3 sunWay;               // towards the sun
uniform vec3 sunColor;
uniform vec3 skyColor;
uniform vec3 bounceColor;
uniform vec3 eye;
uniform vec2 soft;                 // x: size of one step of the soft shadow

uniform float _Gloss = 0.35;
uniform vec4 _Flash = vec4(1.0, 1.0, 1.0, 0.0);

out vec4 finalColor;

void main()
{
    vec3 place = placeAo.xyz;
    float ao = placeAo.w;
    vec3 n = normalize(normalEmit.xyz);
    vec3 sunPlace = (sunMatrix * vec4(place, 1.0)).xyz;
    vec3 view = normalize(eye - place);

    // Menus show few, large models: eight reads buy a soft shadow.
    float open = 0.0;
    for (int i = 0; i < 8; i++)
    {
        float a = float(i) * 2.4;
        open += texture(sunDepth, sunPlace + vec3(vec2(cos(a), sin(a)) * sqrt(float(i) * 2.0 + 0.7), -1.1) * soft.x);
    }
    float sun = open / 8.0;

    float facing = max(dot(n, sunWay), 0.0) * sun;
    vec3 sky = mix(bounceColor, skyColor, n.z * 0.5 + 0.5) * ao;
    vec3 color = paint * (sky + sunColor * facing);

    float shine = pow(max(dot(n, normalize(sunWay + view)), 0.0), 40.0);
    color += sunColor * shine * _Gloss * sun * ao;

    color = mix(color, paint * 1.25, normalEmit.w);
    finalColor = vec4(mix(color, _Flash.rgb, _Flash.a), 1.0);
}
