/*
 * Checks by counting playing audio sources that a button clicks once for each press, and not at
 * all when it is disabled or carries a silent trigger. The trigger is registered before the button
 * is made.
 */
using Vantor.Engine;
using Vantor.Engine.Audio;
using Vantor.Engine.Interface;

namespace Halvik.Tests;

public class ButtonSoundTests : SoundTest
{
    [Fact]
    public void A_button_clicks_when_the_pointer_goes_down_on_it_unless_it_is_disabled_or_silent()
    {
        UIButtonAudioTrigger.Register();
        var button = new Button("Play") { Size = new(200, 100) };
        Scenes.Persistent.Add(new Canvas { Children = { button } });
        World.Step(60);
        // Returns how many more sources play after one press than before it. The pointer stays
        // down for two steps, so a click repeated while held would give 2.
        int Press()
        {
            var heard = Scenes.FindAll<AudioSource>().Count(static source => source.IsPlaying);
            foreach (var held in (bool[])[false, true, true, false])
            {
                Pointer.Feed(new(.5f), held);
                World.Step();
            }
            return Scenes.FindAll<AudioSource>().Count(static source => source.IsPlaying) - heard;
        }
        Assert.Equal(1, Press());
        button.Interactable = false;
        Assert.Equal(0, Press());
        button.Interactable = true;
        button.Object.Add(new UIButtonAudioTrigger(UIButtonAudioTrigger.ButtonType.Silent));
        Assert.Equal(0, Press());
    }
}
