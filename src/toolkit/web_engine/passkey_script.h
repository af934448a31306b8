#pragma once

// For each page: the app has no passkeys, and asks for no PIN of a USB key. The newer engine waits three minutes at
// least before it says so, while the page could offer another way. What a USB key can answer by a touch goes on to the
// engine, for as long as the page wants.
constexpr auto declinesPasskeys = R"(for (const name of navigator.credentials ? ['get', 'create'] : []) {
    const ask = navigator.credentials[name].bind(navigator.credentials);
    const isUsb = key => !key.transports?.length || key.transports.includes('usb');
    navigator.credentials[name] = async options => {
        const wish = options?.publicKey;
        if (!wish || options.mediation == 'conditional') return ask(options);
        const maker = wish.authenticatorSelection ?? {};
        const mayBeUsb = name == 'get' ? wish.allowCredentials?.some(isUsb) :
            maker.authenticatorAttachment != 'platform' && maker.residentKey != 'required' && !maker.requireResidentKey;
        const refusal = new DOMException('There is no passkey.', 'NotAllowedError');
        if (!mayBeUsb) throw refusal;
        const end = new AbortController(), own = options.signal;
        const endWithOwn = () => end.abort(own.reason);
        own?.aborted ? endWithOwn() : own?.addEventListener('abort', endWithOwn);
        const limit = setTimeout(() => end.abort(refusal), Math.max(wish.timeout ?? 300000, 10000));
        try {
            const publicKey = name == 'get' && wish.userVerification != 'required' ?
                {...wish, userVerification: 'discouraged'} : wish;
            return await ask({...options, publicKey, signal: end.signal});
        } catch (error) {
            throw end.signal.aborted && !own?.aborted ? refusal : error;
        } finally {
            clearTimeout(limit);
        }
    };
})";
